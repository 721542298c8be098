import { inLatinDigits } from '@/Core/digits'
import { createDraftStore } from '@/Core/Storage/unsent'
import { resizePhoto } from '@/Platform/photos/resizePhoto'
import type { Contest, ContestFormat } from '@/Services/Contests/contest'
import { createContest, fetchContests } from '@/Services/Contests/contests'
import { idempotentCreate } from '@/Services/idempotentCreate'

/** The contest that is being filled in, and those that a host had before a try without a clear answer. */
export const contestDrafts = createDraftStore('contests')

export interface NewContestForm {
  title: string
  description: string
  contact: string
  website: string
  allowedTypes: ContestFormat
  /** ISO time. */
  endDate: string
  prizes: readonly string[]
  /** The cover's address on this phone. */
  cover?: string
}

export function addDays(date: Date, days: number): Date {
  const moved = new Date(date)
  moved.setDate(moved.getDate() + days)
  return moved
}

/** A contest stays open until the end of the day that was chosen. */
export function endOfDay(date: Date): Date {
  const end = new Date(date)
  end.setHours(23, 59, 59, 999)
  return end
}

/** As large as a phone shows it: as it was taken it would not arrive in time over mobile data. */
const COVER = { maxWidth: 1280, quality: 0.78 }

/** What a host had before. */
export const formerContests = (pageId?: number) =>
  contestDrafts.memoryAt(`former of ${pageId ?? 'person'}`)

/** Hands contests in, for one form and one host: each once, although the answer may get lost. */
export const contestCreator = (pageId?: number) =>
  idempotentCreate<NewContestForm, Contest>({
    list: () => fetchContests({ status: 'PENDING', pageId, viewerPageId: pageId }),
    keyOf: ({ id }) => id,
    memory: formerContests(pageId),
    matches: (contest, { title }) => contest.title === title.trim() && contest.pageId === pageId,
    async make({ cover = '', contact, endDate, ...rest }) {
      // Phones call no Bengali digits.
      const phone = inLatinDigits(contact)
      const coverImagePath = await resizePhoto(cover, COVER).catch(() => cover)
      return createContest({
        ...rest,
        phone,
        pageId,
        coverImagePath,
        endDate: endOfDay(new Date(endDate)),
      })
    },
  })
