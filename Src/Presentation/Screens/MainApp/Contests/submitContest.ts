import { toLatinDigits } from '@/Core/digits'
import { createDraftStore } from '@/Core/Storage/unsent'
import { resizePhoto } from '@/Platform/photos/resizePhoto'
import type { Contest, ContestFormat } from '@/Services/Contests/contest'
import { createContest, fetchContests } from '@/Services/Contests/contests'
import { idempotentCreate } from '@/Services/idempotentCreate'

/** Stores the draft of a contest, and which contests existed before the first try to submit it. */
export const contestDrafts = createDraftStore('contests')

export interface NewContestForm {
  title: string
  description: string
  contact: string
  website: string
  allowedTypes: ContestFormat
  /** An ISO time. */
  endDate: string
  prizes: readonly string[]
  /** The cover's file on this phone. */
  cover?: string
}

export function addDays(date: Date, days: number): Date {
  const result = new Date(date)
  result.setDate(result.getDate() + days)
  return result
}

/** The last moment of the day that the host has chosen: the contest stays open until then. */
export function endOfDay(date: Date): Date {
  const end = new Date(date)
  end.setHours(23, 59, 59, 999)
  return end
}

/** Enough for a phone screen: the original photo would take too long to upload on mobile data. */
const COVER_LIMITS = { maxWidth: 1280, quality: 0.78 }

/**
 * Stores the ids of the contests that the host had before the first try to submit a new one. If the
 * response is lost, a contest with the same title and another id is the new one.
 */
export const previousContestIdStore = (pageId?: number) =>
  contestDrafts.keyStoreFor(`former of ${pageId ?? 'person'}`)

/** Submits contests for one host, without duplicates if a response is lost. */
export const contestSubmitter = (pageId?: number) =>
  idempotentCreate<NewContestForm, Contest>({
    list: () => fetchContests({ status: 'PENDING', pageId, viewerPageId: pageId }),
    keyOf: ({ id }) => id,
    previousKeyStore: previousContestIdStore(pageId),
    matches: (contest, { title }) => contest.title === title.trim() && contest.pageId === pageId,
    async create({ cover = '', contact, endDate, ...rest }) {
      // Phones cannot dial Bengali digits.
      const phone = toLatinDigits(contact)
      const coverImagePath = await resizePhoto(cover, COVER_LIMITS).catch(() => cover)
      return createContest({
        ...rest,
        phone,
        pageId,
        coverImagePath,
        endDate: endOfDay(new Date(endDate)),
      })
    },
  })
