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

const addUncheckedPhotos = (draftName: string, draft: PostDraft): PostDraft => {
  const unchecked = uncheckedPhotos.get(draftName)
  return unchecked ? { ...draft, photos: [...unchecked, ...draft.photos] } : draft
}

function save(): void {
  stopSaving()
  const entries = Object.entries(drafts)
    // Include the photos still being checked: files that no stored draft refers to get deleted.
    .map(([name, draft]) => [name, addUncheckedPhotos(name, draft)] as const)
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
const fileUrlOf = ({ small, address }: DraftMediaItem): string => small ?? address

const allPhotosOf = ({ photos, otherPhotos = {} }: PostDraft): DraftMediaItem[] => [
  ...photos,
  ...Object.values(otherPhotos).flat(),
]

/**
 * Moves a photo's file to permanent storage: pickers and cameras leave it in the cache, which
 * Android may clear. If that fails, as on a full phone, the file stays where it is.
 */
export async function keepPhotoFile(photo: DraftMediaItem): Promise<DraftMediaItem> {
  const fileUrl = fileUrlOf(photo)
  if (isOnServer(fileUrl) || isLasting(fileUrl)) return photo
  // If `small` is the original file, copy instead of moving: decorating needs the original.
  const storeFile = photo.small === photo.address ? makeLastingCopy : makeLasting
  const storedFileUrl = await storeFile(fileUrl, photo.name).catch((error) => {
    console.warn('A photo of a draft could not be kept', error)
    return fileUrl
  })
  return photo.small ? { ...photo, small: storedFileUrl } : { ...photo, address: storedFileUrl }
}

const fileExists = async (photo: DraftMediaItem) =>
  isOnServer(fileUrlOf(photo)) || (await fileInfo(fileUrlOf(photo))) !== null

/** Restores those photos of a draft whose files still exist: Android may have deleted some. */
async function restorePhotos(draftName: string, { photos }: PostDraft): Promise<void> {
  const userId = currentUserId()
  uncheckedPhotos.set(draftName, photos)
  const exists = await Promise.all(photos.map(fileExists))
  const available = photos.filter((_, index) => exists[index])
  const wasDraftDropped = uncheckedPhotos.get(draftName) !== photos
  if (wasDraftDropped || userId !== currentUserId()) return
  uncheckedPhotos.delete(draftName)
  const lostCount = photos.length - available.length
  changeDraft(draftName, ({ photos: added, lostPhotos }) => ({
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
      if (draft.photos.every((photo) => isOnServer(fileUrlOf(photo)))) continue
      drafts = { ...drafts, [name]: { ...draft, photos: [] } }
      void restorePhotos(name, draft)
    }
  }
  return drafts
}

export const readDraft = (draftName: string): PostDraft => readDrafts()[draftName] ?? EMPTY_DRAFT

/** The draft, including restored photos whose files are still being checked. */
export const readWholeDraft = (draftName: string): PostDraft =>
  addUncheckedPhotos(draftName, readDraft(draftName))

export const useDraft = (draftName: string): PostDraft =>
  useSyncExternalStore(listeners.add, () => readDraft(draftName))

type Change = Partial<PostDraft> | ((draft: PostDraft) => Partial<PostDraft>)

export function changeDraft(draftName: string, change: Change): void {
  const draft = readDraft(draftName)
  const fields = typeof change === 'function' ? change(draft) : change
  setDrafts({ ...drafts, [draftName]: { ...draft, ...fields } })
  saveSoon()
}

/** The photo files stay for the upload task, unless `deletesFiles`. */
export function deleteDraft(draftName: string, { deletesFiles = false } = {}): void {
  const { [draftName]: draft, ...others } = drafts
  // Nothing to delete. Saving anyway could overwrite the drafts of somebody who has just signed in.
  if (!draft) return
  if (deletesFiles) {
    for (const photo of allPhotosOf(addUncheckedPhotos(draftName, draft)))
      void deleteFile(fileUrlOf(photo))
  }
  uncheckedPhotos.delete(draftName)
  setDrafts(others)
  // At once: a published draft must not reappear if the app is closed right afterwards.
  save()
}

function hasContent(draftName: string): boolean {
  const draft = addUncheckedPhotos(draftName, drafts[draftName] ?? EMPTY_DRAFT)
  return !isEmptyDraft(draft) || allPhotosOf(draft).length > 0
}

function deleteEmptyDraft(draftName: string): void {
  if (!hasContent(draftName)) deleteDraft(draftName)
}

/** Deletes an empty draft when the composer closes: the next one then starts with the defaults. */
export const useDeleteEmptyDraft = (draftName: string | undefined): void =>
  useEffect(
    () => (draftName === undefined ? undefined : () => deleteEmptyDraft(draftName)),
    [draftName],
  )

/** Makes the drafts of a page the person's own, except where they have one themselves. */
export function takeOverPageDrafts(page: ActorRef): void {
  const prefix = actorKey('', page)
  for (const pageDraftName of Object.keys(readDrafts())) {
    const ownDraftName = pageDraftName.replace(prefix, '')
    if (ownDraftName === pageDraftName || hasContent(ownDraftName)) continue
    changeDraft(ownDraftName, readWholeDraft(pageDraftName))
    deleteDraft(pageDraftName)
  }
}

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
