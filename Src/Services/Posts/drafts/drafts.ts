import { useEffect, useSyncExternalStore } from 'react'
import { type ActorRef, actorKey } from '@/Core/ActiveProfile/actor'
import { isRecord } from '@/Core/records'
import { currentUserId } from '@/Core/Session/currentUserId'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { readUnsent, storeUnsent } from '@/Core/Storage/unsent'
import type { Id } from '@/Core/types'
import {
  deleteFile,
  fileInfo,
  isLasting,
  makeLasting,
  makeLastingCopy,
} from '@/Platform/files/files'
import { onAppState } from '@/Platform/frame/appState'
import { createListeners } from '@/Platform/listeners'
import { type DraftMediaItem, EMPTY_DRAFT, isEmptyDraft, isOnServer, type PostDraft } from './draft'

/**
 * Unsent drafts by name: one each for an ordinary post, a story, a Flick's caption, every contest
 * and every edited post. Each page that the person acts as has separate ones. All but the Flick's
 * survive a closed app and an expired session.
 */
type Drafts = Readonly<Record<string, PostDraft>>

const SAVE_DELAY_MS = 500

export const postDraftName = (contestId: string | undefined, actor: ActorRef): string =>
  actorKey(contestId ? `contest-${contestId}` : 'new', actor)

export const editDraftName = (postId: Id): string => `edit-${postId}`

const FLICK = 'flick'

/** Draft name of a Flick's caption. The draft is kept for retakes until the camera closes. */
export const flickDraftName = (actor: ActorRef): string => actorKey(FLICK, actor)

const STORY = 'story'

export const storyDraftName = (actor: ActorRef): string => actorKey(STORY, actor)

/** Whether the draft is of this kind, for any actor. */
const isOfKind = (kind: string, name: string): boolean => name.split('/').at(-1) === kind

export const isStoryDraft = (name: string): boolean => isOfKind(STORY, name)

let drafts: Drafts = {}
let owner: string | null = null
let saveTimer: ReturnType<typeof setTimeout> | undefined
/** By draft name: photos whose files are still being checked. The draft gets them afterwards. */
const uncheckedPhotos = new Map<string, readonly DraftMediaItem[]>()
const listeners = createListeners()

const isDraft = (stored: unknown): stored is PostDraft =>
  isRecord(stored) && Array.isArray(stored.photos) && typeof stored.text === 'string'

function readStored(): Drafts {
  const all = Object.entries(readUnsent('posts', currentUserId()))
  return Object.fromEntries(
    all.flatMap(([name, draft]) => (isDraft(draft) ? [[name, { ...EMPTY_DRAFT, ...draft }]] : [])),
  )
}

const withUnchecked = (name: string, draft: PostDraft): PostDraft => {
  const unchecked = uncheckedPhotos.get(name)
  return unchecked ? { ...draft, photos: [...unchecked, ...draft.photos] } : draft
}

function save(): void {
  stopSaving()
  const entries = Object.entries(drafts)
    // Include the photos still being checked: files that no stored draft refers to get deleted.
    .map(([name, draft]) => [name, withUnchecked(name, draft)] as const)
    .filter(([name, draft]) => !isOfKind(FLICK, name) && !isEmptyDraft(draft))
  storeUnsent('posts', currentUserId(), Object.fromEntries(entries))
}

function saveSoon(): void {
  clearTimeout(saveTimer)
  saveTimer = setTimeout(save, SAVE_DELAY_MS)
}

function stopSaving(): void {
  clearTimeout(saveTimer)
  saveTimer = undefined
}

// Save at once: in the background Android runs no timers and may kill the app.
onAppState((state) => {
  if (state !== 'active' && saveTimer !== undefined) save()
})

function setDrafts(next: Drafts): void {
  drafts = next
  listeners.notify()
}

/** The file that is shown and sent: the reduced copy, once there is one. */
const fileOf = ({ small, address }: DraftMediaItem): string => small ?? address

const photosIn = ({ photos, otherPhotos = {} }: PostDraft): DraftMediaItem[] => [
  ...photos,
  ...Object.values(otherPhotos).flat(),
]

/**
 * Moves a photo's file to permanent storage: pickers and cameras leave it in the cache, which
 * Android may clear. If that fails, as on a full phone, the file stays where it is.
 */
export async function keepPhotoFile(photo: DraftMediaItem): Promise<DraftMediaItem> {
  const file = fileOf(photo)
  if (isOnServer(file) || isLasting(file)) return photo
  // If `small` is the original file, copy instead of moving: decorating needs the original.
  const storeFile = photo.small === photo.address ? makeLastingCopy : makeLasting
  const storedFile = await storeFile(file, photo.name).catch((error) => {
    console.warn('A photo of a draft could not be kept', error)
    return file
  })
  return photo.small ? { ...photo, small: storedFile } : { ...photo, address: storedFile }
}

const fileExists = async (photo: DraftMediaItem) =>
  isOnServer(fileOf(photo)) || (await fileInfo(fileOf(photo))) !== null

/** Restores those photos of a draft whose files still exist: Android may have deleted some. */
async function restorePhotos(name: string, { photos }: PostDraft): Promise<void> {
  const userId = currentUserId()
  uncheckedPhotos.set(name, photos)
  const exists = await Promise.all(photos.map(fileExists))
  const available = photos.filter((_, index) => exists[index])
  const wasDropped = uncheckedPhotos.get(name) !== photos
  if (wasDropped || userId !== currentUserId()) return
  uncheckedPhotos.delete(name)
  const lostCount = photos.length - available.length
  changeDraft(name, ({ photos: added, lostPhotos }) => ({
    photos: [...available, ...added],
    lostPhotos: lostCount || lostPhotos,
  }))
}

/** The person's drafts. Also called as the session begins, to check their photos in advance. */
export function readDrafts(): Drafts {
  if (owner !== currentUserId()) {
    owner = currentUserId()
    uncheckedPhotos.clear()
    drafts = readStored()
    for (const [name, draft] of Object.entries(drafts)) {
      if (draft.photos.every((photo) => isOnServer(fileOf(photo)))) continue
      drafts = { ...drafts, [name]: { ...draft, photos: [] } }
      void restorePhotos(name, draft)
    }
  }
  return drafts
}

export const readDraft = (name: string): PostDraft => readDrafts()[name] ?? EMPTY_DRAFT

/** The draft, including restored photos whose files are still being checked. */
export const readWholeDraft = (name: string): PostDraft => withUnchecked(name, readDraft(name))

export const useDraft = (name: string): PostDraft =>
  useSyncExternalStore(listeners.add, () => readDraft(name))

type Change = Partial<PostDraft> | ((draft: PostDraft) => Partial<PostDraft>)

export function changeDraft(name: string, change: Change): void {
  const draft = readDraft(name)
  const fields = typeof change === 'function' ? change(draft) : change
  setDrafts({ ...drafts, [name]: { ...draft, ...fields } })
  saveSoon()
}

/** `throwAway` deletes the photo files too; otherwise they stay for the upload task. */
export function dropDraft(name: string, { throwAway = false } = {}): void {
  const { [name]: draft, ...others } = drafts
  // Nothing to drop. Saving anyway could overwrite the drafts of somebody who has just signed in.
  if (!draft) return
  if (throwAway) {
    for (const photo of photosIn(withUnchecked(name, draft))) void deleteFile(fileOf(photo))
  }
  uncheckedPhotos.delete(name)
  setDrafts(others)
  // At once: a published draft must not reappear if the app is closed right afterwards.
  save()
}

function dropEmptyDraft(name: string): void {
  const draft = drafts[name]
  const isEmpty = draft && isEmptyDraft(draft) && !photosIn(draft).length
  if (isEmpty && !uncheckedPhotos.has(name)) dropDraft(name)
}

/** Drops an empty draft when the composer closes, so that the next one starts with the defaults. */
export const useDropEmptyDraft = (name: string | undefined): void =>
  useEffect(() => (name === undefined ? undefined : () => dropEmptyDraft(name)), [name])

onSignOut('keep', () => {
  if (owner === currentUserId()) save()
})
onSignOut('clear', () => {
  stopSaving()
  uncheckedPhotos.clear()
  // Before `owner` is cleared: an open composer re-reads at once and would reload the drafts.
  setDrafts({})
  owner = null
})
