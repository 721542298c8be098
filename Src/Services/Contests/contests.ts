import { API_ENDPOINTS } from '@/Core/Network'
import { listOrEmpty, listParser, recordOrEmpty } from '@/Core/parsers'
import type { Id } from '@/Core/types'
import { buildFormData } from '@/Services/buildFormData'
import { mapBackendPosts } from '@/Services/Posts/reading/mapPost'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { requireParsed } from '@/Services/requireParsed'
import { server } from '@/Services/server'
import { resolveImageUploadSource } from '@/Services/Uploads/resolveImageUploadSource'
import { type Contest, type ContestFormat, normalizeContest } from './contest'

const { contests } = API_ENDPOINTS

interface ContestFilter {
  status: 'APPROVED' | 'PENDING'
  /** Only contests that this page hosts. */
  pageId?: Id
  /** The page that the viewer acts as: the viewer's entry and rank are then those of the page. */
  viewerPageId?: Id
}

export const fetchContests = async (filter: ContestFilter): Promise<Contest[]> =>
  listParser(normalizeContest)(listOrEmpty(await server.get(contests.base, { ...filter }))) ?? []

export async function fetchContestById(id: string, viewerPageId?: Id): Promise<Contest> {
  return requireParsed(normalizeContest(await server.get(contests.byId(id), { viewerPageId })))
}

interface ContestLeaderboard {
  entries: FeedItem[]
  viewerPosition?: number
  viewerEntryPostId?: string
}

const MAX_ENTRIES = 100

export async function fetchContestLeaderboard(
  id: string,
  viewerPageId?: Id,
): Promise<ContestLeaderboard> {
  const response = await server.get(contests.leaderboard(id), { limit: MAX_ENTRIES, viewerPageId })
  const { viewerPosition, viewerEntryPostId } =
    normalizeContest({ ...recordOrEmpty(response), id }) ?? {}
  return {
    entries: mapBackendPosts(listOrEmpty(response, 'items')),
    viewerPosition,
    viewerEntryPostId,
  }
}

interface NewContest {
  title: string
  description: string
  endDate: Date
  /** The host's contact: a phone number or an email address. */
  phone: string
  website: string
  allowedTypes: ContestFormat
  prizes: readonly string[]
  /** The verified page that hosts the contest. Without one, the person is the host. */
  pageId?: Id
  /** The path of the cover image on this phone. */
  coverImagePath: string
}

const TIMEOUT_MS = 30_000

/** Submits a contest. It stays pending until the staff approves or rejects it. */
export async function createContest(contest: NewContest): Promise<Contest> {
  const prizes = contest.prizes.map((prize) => prize.trim()).filter(Boolean)
  const cover = { address: contest.coverImagePath }
  const form = buildFormData({
    title: contest.title.trim(),
    description: contest.description.trim(),
    endDate: contest.endDate.toISOString(),
    phone: contest.phone.trim(),
    allowedTypes: contest.allowedTypes,
    type: 'SMALL_PHOTO',
    winnerCount: String(Math.max(1, prizes.length)),
    prizes: JSON.stringify(
      prizes.map((description, index) => ({ rank: String(index + 1), description })),
    ),
    pageId: contest.pageId,
    website: contest.website.trim() || undefined,
    coverImage: resolveImageUploadSource(cover, 'contest_cover.jpg'),
  })
  const response = await server.form(contests.base, form, { timeLimitMs: TIMEOUT_MS })
  return requireParsed(normalizeContest(response))
}
