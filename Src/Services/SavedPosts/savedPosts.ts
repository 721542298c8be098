import { isRecord } from '@/Core/records'
import { getData, storeData } from '@/Core/Storage/storage'
import type { Id } from '@/Core/types'
import { getFeedItemStableKey } from '@/Services/Posts/mapPost'
import type { FeedItem } from '@/Services/Posts/records'

/** A post that was saved to read later: a copy of the record as it was shown then. */
export interface SavedPostRecord {
  key: string
  savedAt: string
  post: FeedItem
}

const STORE_KEY = 'savedPosts'
const MOST_POSTS = 200

export const getSavedPostKey = getFeedItemStableKey

const filled = (text: unknown) => (typeof text === 'string' && text.trim() ? text : undefined)

function toSavedPost(stored: unknown): SavedPostRecord | undefined {
  if (!isRecord(stored) || !isRecord(stored.post)) return undefined
  const post = stored.post as unknown as FeedItem
  const ownKey = getSavedPostKey(post)
  if (!ownKey || typeof post.postTemplateType !== 'string') return undefined
  return {
    key: filled(stored.key) ?? ownKey,
    savedAt: filled(stored.savedAt) ?? new Date().toISOString(),
    post,
  }
}

const newestFirst = (one: SavedPostRecord, other: SavedPostRecord) =>
  Number(one.savedAt < other.savedAt) - Number(one.savedAt > other.savedAt)

async function load(): Promise<SavedPostRecord[]> {
  const stored = await getData(STORE_KEY)
  const list = Array.isArray(stored) ? stored : []
  return list
    .map(toSavedPost)
    .filter((record) => record !== undefined)
    .sort(newestFirst)
}

let loading: Promise<void> | undefined
let held: SavedPostRecord[] = []
let writing: Promise<void> = Promise.resolve()

/**
 * The saved posts, newest first. They belong to the phone and stay when a person signs out. The
 * list is read once and then held, so every change starts from the latest one.
 */
export async function readSavedPosts(): Promise<SavedPostRecord[]> {
  loading ??= load().then((records) => {
    held = records
  })
  await loading
  return held
}

export async function isPostSaved(id?: Id | null, postId?: Id | null): Promise<boolean> {
  const key = String(postId ?? id ?? '')
  return key !== '' && (await readSavedPosts()).some((record) => record.key === key)
}

/** Saves a post, or takes it out when it is saved. */
export async function toggleSavedPost(
  post: FeedItem,
): Promise<{ saved: boolean; records: SavedPostRecord[] }> {
  const key = getSavedPostKey(post)
  if (!key) throw new Error('Post key is missing')

  await readSavedPosts()
  const others = held.filter((record) => record.key !== key)
  const saved = others.length === held.length
  const added = { key, savedAt: new Date().toISOString(), post }
  const records = saved ? [added, ...others].slice(0, MOST_POSTS) : others
  held = records
  writing = writing.then(() => storeData(records, STORE_KEY))
  await writing
  return { saved, records }
}
