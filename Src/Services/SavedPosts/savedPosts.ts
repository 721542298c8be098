import { isRecord } from '@/Core/records'
import { ownId } from '@/Core/Session/ownId'
import type { Id } from '@/Core/types'
import { generalStorage } from '@/Platform/stores/stores'
import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { usablePost } from '@/Services/Posts/reading/usablePost'

/** A post that was saved to read later: a copy of the record as it was shown then. */
interface SavedPostRecord {
  key: string
  savedAt: string
  /** The person who saved it; earlier versions did not note them. */
  savedBy?: string
  post: FeedItem
}

const STORE_KEY = 'savedPosts'
const MOST_POSTS = 200
/** Android gives back no entry of more than two million bytes, and all posts lie in one. */
const MOST_BYTES = 1_800_000

const filled = (text: unknown) => (typeof text === 'string' && text.trim() ? text : undefined)

/** A promotion ends, and presses are paid for only until then. */
const NOT_PROMOTED = { isSponsored: undefined, sponsoredMeta: undefined }

function toSavedPost(stored: unknown): SavedPostRecord | undefined {
  if (!isRecord(stored) || !isRecord(stored.post)) return undefined
  if (typeof stored.post.postTemplateType !== 'string') return undefined
  const post = usablePost({ ...stored.post, ...NOT_PROMOTED })
  const ownKey = post && getFeedItemStableKey(post)
  if (!ownKey) return undefined
  return {
    key: filled(stored.key) ?? ownKey,
    savedAt: filled(stored.savedAt) ?? new Date().toISOString(),
    savedBy: typeof stored.savedBy === 'string' ? stored.savedBy : undefined,
    post,
  }
}

function savedPostsIn(text: string): SavedPostRecord[] {
  try {
    const stored: unknown = JSON.parse(text)
    return (Array.isArray(stored) ? stored : [])
      .map(toSavedPost)
      .filter((record) => record !== undefined)
  } catch {
    return []
  }
}

const newestFirst = (one: SavedPostRecord, other: SavedPostRecord) =>
  Number(one.savedAt < other.savedAt) - Number(one.savedAt > other.savedAt)

/** Raises when the store cannot be read: it may hold posts, which must not be written over. */
async function load(): Promise<void> {
  const text = await generalStorage.get(STORE_KEY).catch((error) => {
    // A list that earlier versions let grow too long is lost for good.
    if (/CursorWindow/i.test(String(error))) return null
    throw error
  })
  held = savedPostsIn(text ?? '[]').sort(newestFirst)
}

let loading: Promise<void> | undefined
let held: SavedPostRecord[] = []
let writing: Promise<void> = Promise.resolve()

function opened(): Promise<void> {
  loading ??= load().catch((error) => {
    loading = undefined
    throw error
  })
  return loading
}

const isForAll = ({ visibility = 'PUBLIC', userDetails }: FeedItem) =>
  visibility === 'PUBLIC' && !userDetails.is_private_profile

/** What only some may see is for nobody else who signs in on this phone. */
const isShown = ({ savedBy, post }: SavedPostRecord): boolean =>
  savedBy === undefined || savedBy === ownId() || isForAll(post)

/**
 * The saved posts, newest first. They belong to the phone and stay when a person signs out. The
 * list is read once and then held, so every change starts from the latest one.
 */
export async function readSavedPosts(): Promise<SavedPostRecord[]> {
  await opened().catch((error) => console.warn('The saved posts could not be read', error))
  return held.filter(isShown)
}

const PER_PAGE = 10

/**
 * Gives the saved posts page by page. It goes by what it has given, not by numbers: with a post taken
 * out meanwhile, the next page would begin one too late.
 */
export function savedPostPages() {
  let given = new Set<string>()
  return async (isFirst: boolean) => {
    if (isFirst) given = new Set()
    const rest = (await readSavedPosts()).filter(({ key }) => !given.has(key))
    const page = rest.slice(0, PER_PAGE)
    for (const { key } of page) given.add(key)
    return { rows: page.map(({ post }) => post), hasMore: rest.length > PER_PAGE }
  }
}

export async function isPostSaved(id?: Id | null, postId?: Id | null): Promise<boolean> {
  const key = String(postId ?? id ?? '')
  return key !== '' && (await readSavedPosts()).some((record) => record.key === key)
}

/** One after the other, so that the store ends with the latest list. Raises when it takes none. */
async function write(change: (records: SavedPostRecord[]) => SavedPostRecord[]) {
  await opened()
  const before = held
  held = change(before)
  const records = held
  if (records === before) return records
  const own = writing.then(() => generalStorage.set(STORE_KEY, JSON.stringify(records)))
  writing = own.catch(() => {})
  try {
    await own
  } catch (error) {
    // A later change has the say over the rest.
    if (held === records) held = before
    throw error
  }
  return records
}

const without =
  (isMeant: (record: SavedPostRecord) => boolean) =>
  (records: SavedPostRecord[]): SavedPostRecord[] =>
    records.some(isMeant) ? records.filter((record) => !isMeant(record)) : records

const bytesOf = (record: SavedPostRecord) => new TextEncoder().encode(JSON.stringify(record)).length

/** The newest ones, as many as the store can give back. */
function withinLimits(records: SavedPostRecord[]): SavedPostRecord[] {
  let bytes = 0
  return records.slice(0, MOST_POSTS).filter((record) => {
    bytes += bytesOf(record)
    return bytes < MOST_BYTES
  })
}

/** Saves a post, or takes it out when it is saved. */
export async function toggleSavedPost(
  post: FeedItem,
): Promise<{ saved: boolean; records: SavedPostRecord[] }> {
  const key = getFeedItemStableKey(post)
  if (!key) throw new Error('Post key is missing')
  let saved = false
  const records = await write((before) => {
    const others = without((record) => record.key === key && isShown(record))(before)
    saved = others === before
    const added = {
      key,
      savedAt: new Date().toISOString(),
      savedBy: ownId(),
      post: { ...post, ...NOT_PROMOTED },
    }
    return saved ? withinLimits([added, ...others]) : others
  })
  return { saved, records }
}

/** A post that is gone from the server goes here as well. */
export async function forgetSavedPost(isMeant: (post: FeedItem) => boolean): Promise<void> {
  try {
    await write(without(({ post }) => isMeant(post)))
  } catch (error) {
    console.warn('A post that is gone is still among the saved ones', error)
  }
}
