import { useSyncExternalStore } from 'react'
import { isRecord } from '@/Core/records'
import { ownId } from '@/Core/Session/ownId'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { keepUnsent, readUnsent } from '@/Core/Storage/unsent'
import type { Id } from '@/Core/types'
import { fileInfo } from '@/Platform/files/files'
import { createListeners } from '@/Platform/listeners'
import { EMPTY_DRAFT, isEmptyDraft, isOnServer, type PostDraft } from './draft'

/**
 * What the person is writing, apart for an ordinary post, each contest, each edited post and a
 * story. It is there again after the app was closed, also when the session had ended.
 */
type Drafts = Readonly<Record<string, PostDraft>>

const PAUSE_MS = 500

export const draftNameOf = (contestId?: string): string =>
  contestId ? `contest-${contestId}` : 'new'

export const editNameOf = (postId: Id): string => `edit-${postId}`

/** What is said of a Flick, also while the person takes its photos again. It ends with the camera. */
export const FLICK_DRAFT = 'flick'

export const STORY_DRAFT = 'story'

let drafts: Drafts = {}
let owner: string | null = null
let saving: ReturnType<typeof setTimeout> | undefined
const listeners = createListeners()

const isDraft = (stored: unknown): stored is PostDraft =>
  isRecord(stored) && Array.isArray(stored.photos) && typeof stored.text === 'string'

function stored(): Drafts {
  const kept = Object.entries(readUnsent('posts', ownId()))
  return Object.fromEntries(
    kept.flatMap(([name, draft]) => (isDraft(draft) ? [[name, { ...EMPTY_DRAFT, ...draft }]] : [])),
  )
}

function save(): void {
  clearTimeout(saving)
  const { [FLICK_DRAFT]: _flick, ...others } = drafts
  const written = Object.entries(others).filter(([, draft]) => !isEmptyDraft(draft))
  keepUnsent('posts', ownId(), Object.fromEntries(written))
}

function saveSoon(): void {
  clearTimeout(saving)
  saving = setTimeout(save, PAUSE_MS)
}

function setDrafts(next: Drafts): void {
  drafts = next
  listeners.tell()
}

/** Photos lie in the caches: those that the system has cleared are gone. */
async function dropLostPhotos(name: string, draft: PostDraft): Promise<void> {
  for (const photo of draft.photos) {
    const address = photo.small ?? photo.address
    if (isOnServer(address) || (await fileInfo(address))) continue
    changeDraft(name, ({ photos }) => ({
      photos: photos.filter((other) => other.address !== photo.address),
    }))
  }
}

export function readDraft(name: string): PostDraft {
  if (owner !== ownId()) {
    owner = ownId()
    drafts = stored()
    for (const [name, draft] of Object.entries(drafts)) void dropLostPhotos(name, draft)
  }
  return drafts[name] ?? EMPTY_DRAFT
}

export const useDraft = (name: string): PostDraft =>
  useSyncExternalStore(listeners.add, () => readDraft(name))

type Change = Partial<PostDraft> | ((draft: PostDraft) => Partial<PostDraft>)

export function changeDraft(name: string, change: Change): void {
  const draft = readDraft(name)
  const fields = typeof change === 'function' ? change(draft) : change
  setDrafts({ ...drafts, [name]: { ...draft, ...fields } })
  saveSoon()
}

export function dropDraft(name: string): void {
  const { [name]: dropped, ...others } = drafts
  // What is stored then may be somebody else's.
  if (!dropped) return
  setDrafts(others)
  // At once: what was posted must not be there again when the app is closed now.
  save()
}

onSignOut('clear', () => {
  clearTimeout(saving)
  owner = null
  setDrafts({})
})
