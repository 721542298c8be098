import { isRecord } from '@/Core/records'
import { currentUserId } from '@/Core/Session/currentUserId'
import type { Id } from '@/Core/types'
import { generalStorage } from '@/Platform/stores/stores'
import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { validatePost } from '@/Services/Posts/reading/validatePost'

/** A post that was saved to read later: a copy of the record as it was shown then. */
interface SavedPostRecord {
  key: string
  savedAt: string
  /** The id of the person who saved the post; missing in entries from older versions. */
  savedBy?: string
  post: FeedItem
}

const STORE_KEY = 'savedPosts'
const MAX_POSTS = 200
/** All saved posts are in one entry, and Android cannot read an entry above two million bytes. */
const MAX_BYTES = 1_800_000

const nonEmptyText = (text: unknown) => (typeof text === 'string' && text.trim() ? text : undefined)

/** Removes a saved post's promotion: the campaign may have ended by the time the post is read. */
const NOT_PROMOTED = { isSponsored: undefined, sponsoredMeta: undefined }

function toSavedPost(stored: unknown): SavedPostRecord | undefined {
  if (!isRecord(stored) || !isRecord(stored.post)) return undefined
  if (typeof stored.post.postTemplateType !== 'string') return undefined
  const post = validatePost({ ...stored.post, ...NOT_PROMOTED })
  const postKey = post && getFeedItemStableKey(post)
  if (!postKey) return undefined
  return {
    key: nonEmptyText(stored.key) ?? postKey,
    savedAt: nonEmptyText(stored.savedAt) ?? new Date().toISOString(),
    savedBy: typeof stored.savedBy === 'string' ? stored.savedBy : undefined,
    post,
  }
}

function parseSavedPosts(text: string): SavedPostRecord[] {
  try {
    const stored: unknown = JSON.parse(text)
    return (Array.isArray(stored) ? stored : [])
      .map(toSavedPost)
      .filter((record) => record !== undefined)
  } catch {
    return []
  }
}

const newestFirst = (a: SavedPostRecord, b: SavedPostRecord) =>
  Number(a.savedAt < b.savedAt) - Number(a.savedAt > b.savedAt)

/** Throws when the store cannot be read, so that the posts in it are not overwritten. */
async function load(): Promise<void> {
  const text = await generalStorage.get(STORE_KEY).catch((error) => {
    // An older app version stored more than Android can read: start with an empty list.
    if (/CursorWindow/i.test(String(error))) return null
    throw error
  })
  savedPosts = parseSavedPosts(text ?? '[]').sort(newestFirst)
}

let loading: Promise<void> | undefined
let savedPosts: SavedPostRecord[] = []
let lastWrite: Promise<void> = Promise.resolve()

function loadOnce(): Promise<void> {
  loading ??= load().catch((error) => {
    loading = undefined
    throw error
  })
  return loading
}

const isPublic = ({ visibility = 'PUBLIC', userDetails }: FeedItem) =>
  visibility === 'PUBLIC' && !userDetails.is_private_profile

/** False for a non-public post that another person has saved on this phone. */
const isVisibleToUser = ({ savedBy, post }: SavedPostRecord): boolean =>
  savedBy === undefined || savedBy === currentUserId() || isPublic(post)

/**
 * The saved posts, the latest saved first. They stay on the phone after a sign-out. Once read, the
 * list is kept in memory, so that each change builds on the one before.
 */
export async function readSavedPosts(): Promise<SavedPostRecord[]> {
  await loadOnce().catch((error) => console.warn('The saved posts could not be read', error))
  return savedPosts.filter(isVisibleToUser)
}

const PAGE_SIZE = 10

/**
 * Returns the saved posts page by page. Remembers which posts it has returned, instead of an
 * offset: after a post is removed, an offset would skip one.
 */
export function createSavedPostPager() {
  let returnedKeys = new Set<string>()
  return async (isFirst: boolean) => {
    if (isFirst) returnedKeys = new Set()
    const remaining = (await readSavedPosts()).filter(({ key }) => !returnedKeys.has(key))
    const page = remaining.slice(0, PAGE_SIZE)
    for (const { key } of page) returnedKeys.add(key)
    return { rows: page.map(({ post }) => post), hasMore: remaining.length > PAGE_SIZE }
  }
}

export async function isPostSaved(id?: Id | null, postId?: Id | null): Promise<boolean> {
  const key = String(postId ?? id ?? '')
  return key !== '' && (await readSavedPosts()).some((record) => record.key === key)
}

/** Changes the list and stores it; throws if that fails. Writes are queued: the latest wins. */
async function updateSavedPosts(update: (records: SavedPostRecord[]) => SavedPostRecord[]) {
  await loadOnce()
  const previous = savedPosts
  savedPosts = update(previous)
  const records = savedPosts
  if (records === previous) return records
  const thisWrite = lastWrite.then(() => generalStorage.set(STORE_KEY, JSON.stringify(records)))
  lastWrite = thisWrite.catch(() => {})
  try {
    await thisWrite
  } catch (error) {
    // Undo this change, unless a later one already builds on it.
    if (savedPosts === records) savedPosts = previous
    throw error
  }
  return records
}

const removeMatching =
  (matches: (record: SavedPostRecord) => boolean) =>
  (records: SavedPostRecord[]): SavedPostRecord[] =>
    records.some(matches) ? records.filter((record) => !matches(record)) : records

const byteSize = (record: SavedPostRecord) =>
  new TextEncoder().encode(JSON.stringify(record)).length

/** The latest saved posts, as many as `MAX_POSTS` and `MAX_BYTES` allow. */
function withinLimits(records: SavedPostRecord[]): SavedPostRecord[] {
  let bytes = 0
  return records.slice(0, MAX_POSTS).filter((record) => {
    bytes += byteSize(record)
    return bytes < MAX_BYTES
  })
}

/** Saves a post, or removes it if it is already saved. */
export async function toggleSavedPost(
  post: FeedItem,
): Promise<{ saved: boolean; records: SavedPostRecord[] }> {
  const key = getFeedItemStableKey(post)
  if (!key) throw new Error('Post key is missing')
  let saved = false
  const records = await updateSavedPosts((previous) => {
    const others = removeMatching((record) => record.key === key && isVisibleToUser(record))(
      previous,
    )
    saved = others === previous
    const added = {
      key,
      savedAt: new Date().toISOString(),
      savedBy: currentUserId(),
      post: { ...post, ...NOT_PROMOTED },
    }
    return saved ? withinLimits([added, ...others]) : others
  })
  return { saved, records }
}

/** Removes a post that was deleted, or that this person can no longer see. */
export async function forgetSavedPost(matches: (post: FeedItem) => boolean): Promise<void> {
  try {
    await updateSavedPosts(removeMatching(({ post }) => matches(post)))
  } catch (error) {
    console.warn('A post that is gone is still among the saved ones', error)
  }
}
