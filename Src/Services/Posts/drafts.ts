import { useSyncExternalStore } from 'react'
import { personId } from '@/Core/person'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { keepUnsent, readUnsent } from '@/Core/Storage/unsent'
import { Store } from '@/Core/Store/store'
import { fileInfo } from '@/Platform/files/files'
import { EMPTY_DRAFT, isEmptyDraft, type PostDraft } from './draft'

/**
 * What the person is writing, apart for an ordinary post, each contest and each edited post. The
 * ordinary one is there again after the app was closed, also when the session had ended.
 */
const ORDINARY = 'new'
const PAUSE_MS = 500

export const draftNameOf = (contestId?: string): string =>
  contestId ? `contest-${contestId}` : ORDINARY

/** What is said of a Flick, also while the person takes its photos again. */
export const FLICK_DRAFT = 'flick'

let drafts: Readonly<Record<string, PostDraft>> = {}
let owner: string | null = null
let saving: ReturnType<typeof setTimeout> | undefined
const listeners = new Set<() => void>()

const me = () => personId(Store.getState().user.user) ?? ''

function stored(): PostDraft | undefined {
  const draft = { ...EMPTY_DRAFT, ...readUnsent('post', me()) }
  return Array.isArray(draft.photos) && typeof draft.text === 'string' ? draft : undefined
}

function save(): void {
  clearTimeout(saving)
  saving = setTimeout(() => {
    const draft = drafts[ORDINARY]
    keepUnsent('post', me(), draft && !isEmptyDraft(draft) ? draft : {})
  }, PAUSE_MS)
}

function setDrafts(next: typeof drafts): void {
  drafts = next
  for (const listener of [...listeners]) listener()
}

/** Photos lie in the caches: those that the system has cleared are gone. */
async function dropLostPhotos(draft: PostDraft): Promise<void> {
  for (const photo of draft.photos) {
    const address = photo.small ?? photo.address
    if (await fileInfo(address)) continue
    changeDraft(ORDINARY, ({ photos }) => ({
      photos: photos.filter((other) => other.address !== photo.address),
    }))
  }
}

export function readDraft(name: string): PostDraft {
  if (owner !== me()) {
    owner = me()
    const draft = stored()
    drafts = draft ? { [ORDINARY]: draft } : {}
    if (draft) void dropLostPhotos(draft)
  }
  return drafts[name] ?? EMPTY_DRAFT
}

function subscribe(listener: () => void): () => void {
  listeners.add(listener)
  return () => {
    listeners.delete(listener)
  }
}

export const useDraft = (name: string): PostDraft =>
  useSyncExternalStore(subscribe, () => readDraft(name))

type Change = Partial<PostDraft> | ((draft: PostDraft) => Partial<PostDraft>)

export function changeDraft(name: string, change: Change): void {
  const draft = readDraft(name)
  const fields = typeof change === 'function' ? change(draft) : change
  setDrafts({ ...drafts, [name]: { ...draft, ...fields } })
  if (name === ORDINARY) save()
}

export function dropDraft(name: string): void {
  const { [name]: _dropped, ...others } = drafts
  setDrafts(others)
  if (name === ORDINARY) save()
}

onSignOut('clear', () => {
  clearTimeout(saving)
  owner = null
  setDrafts({})
})
