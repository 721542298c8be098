import { useSyncExternalStore } from 'react'
import { currentUserId } from '@/Core/Session/currentUserId'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { findLocalFiles, listUnsentFiles } from '@/Core/Storage/unsent'
import type { Id } from '@/Core/types'
import {
  clearLastingCopies,
  deleteFile,
  isLasting,
  makeLasting,
  makeLastingCopy,
} from '@/Platform/files/files'
import { createListeners } from '@/Platform/listeners'
import { importWithRetry } from '@/Platform/network/importWithRetry'
import { waitUntilOnline } from './untilOnline'
import { waitForUploadFeatures } from './uploadFeatures'
import { toUploadMessage, UploadError } from './uploadProblem'
import { readUploads, writeUploads } from './uploadStore'
import type {
  UploadMediaItem,
  UploadStatus,
  UploadTask,
  UploadTaskContext,
  UploadTaskRequest,
} from './uploadTask.types'

const MAX_DONE = 5

/** The most recently changed first. */
let tasks: readonly UploadTask[] = []
const running = new Map<string, AbortController>()
const listeners = createListeners<readonly UploadTask[]>()

export const isInProgress = ({ status }: UploadTask): boolean =>
  status === 'uploading' || status === 'processing'
const isDone = ({ status }: UploadTask) => status === 'success'

export const getTasks = (): readonly UploadTask[] => tasks

/** Subscribes to all changes. Returns the function that unsubscribes. */
export const onUploadTasksChange = listeners.add

export const useUploadTasks = (): readonly UploadTask[] =>
  useSyncExternalStore(onUploadTasksChange, getTasks)

function setTasks(next: readonly UploadTask[]): void {
  // Only finished tasks are limited in number: an unfinished one may hold the only copy of a post.
  const doneTasks = next.filter(isDone)
  tasks = next.filter((task) => !isDone(task) || doneTasks.indexOf(task) < MAX_DONE)
  listeners.notify(tasks)
}

const storeFailures = createListeners()
/** Subscribes to failures to store uploads, as on a full phone: closing the app may lose these. */
export const onUploadStoreFailure = storeFailures.add

function storeTasks(): void {
  if (
    !writeUploads(
      currentUserId(),
      tasks.filter((task) => !isDone(task)),
    )
  )
    storeFailures.notify()
}

const findTask = (id: string) => tasks.find((task) => task.id === id)

/** Changes a task, if it still exists. */
function updateTask(id: string, fields: Partial<UploadTask>): void {
  const task = findTask(id)
  if (task) setTasks([{ ...task, ...fields }, ...tasks.filter((other) => other !== task)])
}

const createId = () => `${Date.now()}-${Math.random().toString(36).slice(2, 8).padEnd(6, '0')}`

/**
 * Publishes something in the background, so that the screen can close at once. The task survives a
 * lost network, an expired session and a closed app, but not signing out.
 */
export function startUploadTask(request: UploadTaskRequest): string {
  const userId = currentUserId()
  if (!userId) throw new UploadError('signedOut')
  const { kind = 'post', caption = '', input, media = [] } = request
  const id = createId()
  const task: UploadTask = {
    id,
    person: userId,
    kind,
    caption,
    input,
    media,
    status: 'uploading',
    message: { text: 'starting' },
    createdAt: Date.now(),
    memory: {},
  }
  setTasks([task, ...tasks])
  storeTasks()
  void runTask(id)
  return id
}

/** Retries a task, if it has failed. Its job can continue from what it stored in `memory`. */
export async function retryTask(id: string): Promise<void> {
  if (findTask(id)?.status === 'failed') await runTask(id)
}

/** Whether a contest entry was refused, perhaps because the contest is over. */
export const isRefusedByContest = ({ status, input, message }: UploadTask): boolean =>
  status === 'failed' &&
  (input as { contestId?: Id }).contestId !== undefined &&
  message.isByContest === true

/** If the contest refused an entry, publishes it as an ordinary post instead. */
export async function postOutsideContest(id: string): Promise<void> {
  const task = findTask(id)
  if (!task || !isRefusedByContest(task)) return
  updateTask(id, { input: { ...task.input, contestId: undefined, contest: {} } })
  await retryTask(id)
}

/** Stops and removes a task, with its files. `leavesFiles`: a draft has taken them over. */
export function dismissTask(id: string, { leavesFiles = false } = {}): void {
  const task = findTask(id)
  running.get(id)?.abort()
  running.delete(id)
  setTasks(tasks.filter((other) => other !== task))
  storeTasks()
  if (!leavesFiles) deleteFiles(task?.media)
}

/** Deletes the files that a value refers to, at any depth. The user's own originals stay. */
const deleteFiles = (value: unknown) => {
  for (const file of findLocalFiles(value)) void deleteFile(file)
}

async function runTask(id: string): Promise<void> {
  if (running.has(id)) return
  const abortController = new AbortController()
  running.set(id, abortController)
  updateTask(id, { status: 'uploading', message: { text: 'starting' }, progress: undefined })
  try {
    await storeMediaPermanently(id)
    const task = findTask(id)
    if (!task || abortController.signal.aborted) return
    const context = createContext(task, abortController.signal)
    // On the web the job's code is downloaded first, so wait for the network before loading it.
    await waitUntilOnline(abortController.signal, () =>
      context.report({ text: 'waitingForNetwork' }),
    )
    const { jobs } = await waitForUploadFeatures()
    const job = await importWithRetry(jobs[task.kind])
    const { postId } = await job(context)
    if (abortController.signal.aborted) return
    updateTask(id, { status: 'success', message: { text: 'shared' }, progress: 100, postId })
    deleteFiles(findTask(id))
  } catch (error) {
    if (abortController.signal.aborted) return
    console.warn('An upload failed', error)
    updateTask(id, { status: 'failed', message: toUploadMessage(error), progress: undefined })
  } finally {
    if (running.get(id) === abortController) {
      running.delete(id)
      storeTasks()
    }
  }
}

/** Puts media into permanent storage: pickers leave them in the cache, which Android may clear. */
async function storeMediaPermanently(id: string): Promise<void> {
  for (const item of findTask(id)?.media ?? []) {
    // Files from a draft or an earlier try are in permanent storage already.
    if (isLasting(item.address)) continue
    const copy = await storeFile(item)
    const media = findTask(id)?.media
    // The task was dismissed or its session has ended, so nothing refers to this copy.
    if (!media) return deleteFiles(copy)
    // Store each new address at once: a moved file would be lost if the next one fails.
    updateTask(id, { media: media.map((other) => (other.address === item.address ? copy : other)) })
    storeTasks()
  }
}

async function storeFile(item: UploadMediaItem): Promise<UploadMediaItem> {
  const name = item.name ?? undefined
  const moveOrCopy = item.isHandedOver ? makeLasting : makeLastingCopy
  const path = await moveOrCopy(item.address, name).catch((failure) => {
    throw failure?.code === 'failed' ? new UploadError('fileGone') : failure
  })
  return { ...item, name, address: path }
}

/** What uploads have created: a list that is loaded right afterwards may still lack it. */
const claimedKeys: string[] = []

/** The shortest time between updates that change only `progress`: each re-renders the banner. */
const PROGRESS_INTERVAL_MS = 500

function createContext(
  { id, input, media, createdAt }: UploadTask,
  signal: AbortSignal,
): UploadTaskContext {
  let reportedAt = 0
  return {
    input,
    media,
    createdAt,
    signal,
    report({ status = 'uploading', text, values, percent }) {
      if (signal.aborted) return
      const task = findTask(id)
      const progress = percent === undefined ? undefined : Math.round(percent)
      const hasNewText =
        task?.status !== status || JSON.stringify(task.message) !== JSON.stringify({ text, values })
      const hasNewProgress =
        task?.progress !== progress && Date.now() - reportedAt >= PROGRESS_INTERVAL_MS
      if (!hasNewText && !hasNewProgress) return
      reportedAt = Date.now()
      updateTask(id, { status, message: { text, values }, progress })
    },
    async replaceMedia(newMedia) {
      const previousMedia = findTask(id)?.media
      const copies = await Promise.all(newMedia.map(storeFile))
      if (signal.aborted || !findTask(id)) {
        deleteFiles(copies)
        return copies
      }
      updateTask(id, { media: copies })
      storeTasks()
      deleteFiles(previousMedia)
      return copies
    },
    recall: <T>(name: string) => findTask(id)?.memory[name] as T | undefined,
    remember(name, value) {
      if (signal.aborted) return
      updateTask(id, { memory: { ...findTask(id)?.memory, [name]: value } })
      storeTasks()
    },
    previousItemKeys: () => findTask(id)?.former,
    storePreviousItemKeys(keys) {
      if (signal.aborted) return
      updateTask(id, { former: keys && [...keys, ...claimedKeys] })
      storeTasks()
    },
    claimItemKey(key) {
      claimedKeys.push(key)
      const addKey = (task: UploadTask) =>
        task.id !== id && task.former ? { ...task, former: [...task.former, key] } : task
      setTasks(tasks.map(addKey))
      storeTasks()
    },
  }
}

/**
 * Restores uploads of an earlier run or session. Interrupted ones are marked as failed, but run
 * again if the server may have published them.
 */
export function restoreUploads(): void {
  if (!currentUserId()) return
  const currentIds = new Set(tasks.map(({ id }) => id))
  const stored = readUploads(currentUserId()).filter(({ id }) => !currentIds.has(id))
  const restored = stored.map((task) => ({
    ...(isInProgress(task) ? asInterrupted(task) : task),
    isJustInterrupted: isInProgress(task),
  }))
  if (restored.length) setTasks([...tasks, ...restored])
  storeTasks()
  // If `former` is set, the publishing call had begun: run the task again to look for its result.
  for (const task of stored) if (isInProgress(task) && task.former) void runTask(task.id)
  void deleteUnusedFiles().catch((failure) => console.warn('Old files stay', failure))
}

/** Deletes old files from permanent storage that no task, draft or other feature needs. */
async function deleteUnusedFiles(): Promise<void> {
  const features = await waitForUploadFeatures()
  const fileLists = await Promise.all(features.keptFileLists.map((load) => load()))
  // No `await` between listing and deleting: files stored meanwhile would be missing in the list.
  const files = tasks.flatMap(({ media }) => media.map(({ address }) => address))
  const otherFiles = fileLists.flatMap((listFiles) => listFiles())
  await clearLastingCopies([...files, ...listUnsentFiles(), ...otherFiles])
}

const asInterrupted = (task: UploadTask): UploadTask => ({
  ...task,
  status: 'failed' satisfies UploadStatus,
  message: { text: 'interrupted' },
  progress: undefined,
})

function stopAll(): void {
  for (const controller of running.values()) controller.abort()
  running.clear()
  setTasks([])
}

// Deletes the uploads and their files when the person signs out. If the server ends the session,
// this does not run: the uploads stay stored and are restored at the person's next sign-in.
onSignOut('send', () => {
  const previousTasks = tasks
  stopAll()
  storeTasks()
  deleteFiles(previousTasks)
})
onSignOut('clear', stopAll)
