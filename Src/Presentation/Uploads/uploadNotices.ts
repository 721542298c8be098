import {
  createChannel,
  getShownNotices,
  removeNotice,
  showNotice,
} from '@/Platform/notices/notices'
import type { Notice } from '@/Platform/notices/notices.types'
import { askPermission } from '@/Platform/phone/permissions'
import { translator } from '@/Presentation/Translations/translator'
import { getTasks, isInProgress, onUploadTasksChange } from '@/Services/Uploads/postUploadService'
import type { UploadTask } from '@/Services/Uploads/uploadTask.types'
import { percentText, uploadMessage } from './uploadTexts'

const CHANNEL = 'upload-status'
const ID_PREFIX = 'upload-task-'
const UPLOAD_NOTICE = 'LOCAL_UPLOAD_TASK'

const REMOVE_AFTER_MS = 2500
/** Minimum time between updates of the progress in a notification: Android drops faster ones. */
const MIN_UPDATE_MS = 500

function createNotice(task: UploadTask): Notice {
  const t = translator.getT()
  const { language } = translator
  const { id, kind, status, caption, progress, postId } = task
  const isRunning = isInProgress(task)
  const fraction = progress === undefined ? undefined : progress / 100
  const percent = status === 'uploading' ? percentText(task, t, language) : ''
  const text = [percent, uploadMessage(task, t, language)].filter(Boolean).join(' - ')
  return {
    id: ID_PREFIX + id,
    channel: CHANNEL,
    title: t(`uploads.titles.${kind}.${status}`),
    body: [text, caption.trim()].filter(Boolean).join('\n'),
    data: { type: UPLOAD_NOTICE, taskId: id, kind, status, ...(postId && { postId }) },
    progress: status === 'processing' ? 'busy' : isRunning ? fraction : undefined,
    ongoing: isRunning,
    keepsAppRunning: isRunning,
    alertOnce: true,
    removeOnPress: !isRunning,
  }
}

const cancelLocalUploadNotification = (taskId: string) => removeNotice(ID_PREFIX + taskId)

interface ShownNotice {
  task: UploadTask
  shownAt: number
}

let permissionAnswer: Promise<boolean> | undefined

/** Asks for the permission on the first call only: call it when there is an upload to show. */
export function requestLocalUploadNotificationPermission(): Promise<boolean> {
  permissionAnswer ??= (async () => {
    const name = translator.getT()('uploads.channel')
    await createChannel({
      id: CHANNEL,
      name,
      importance: 'low',
      vibration: false,
      lights: false,
    })
    return (await askPermission('notices')) === 'granted'
  })()
  return permissionAnswer
}

const shownNotices = new Map<string, ShownNotice>()

async function showLocalUploadNotification(task: UploadTask): Promise<void> {
  shownNotices.set(task.id, { task, shownAt: Date.now() })
  await requestLocalUploadNotificationPermission()
  if (!shownNotices.has(task.id)) return
  // Even without the permission: the notification, though invisible, keeps the app running.
  await showNotice(createNotice(task))
  if (task.status === 'success')
    setTimeout(() => void cancelLocalUploadNotification(task.id), REMOVE_AFTER_MS)
}

function updateNotices(tasks: readonly UploadTask[]): void {
  for (const id of [...shownNotices.keys()]) {
    if (tasks.some((task) => task.id === id)) continue
    shownNotices.delete(id)
    void cancelLocalUploadNotification(id)
  }
  for (const task of tasks) {
    const previous = shownNotices.get(task.id)
    // The user was notified of such a failure before the restart: show no second notification.
    if (!previous && hadFailedBeforeRestart(task))
      shownNotices.set(task.id, { task, shownAt: Date.now() })
    else if (!previous || isUpdateDue(task, previous)) void showLocalUploadNotification(task)
  }
}

/**
 * Shows notifications about uploads. The returned function stops this, but only once no upload is
 * running: uploads continue when the user swipes the app away.
 */
export function watchUploadNotices(): () => void {
  let isWatching = true
  const update = (tasks: readonly UploadTask[]) => {
    updateNotices(tasks)
    if (!isWatching && !tasks.some(isInProgress)) stop()
  }
  const stop = onUploadTasksChange(update)
  void removeStaleNotices()
  update(getTasks())
  return () => {
    isWatching = false
    update(getTasks())
  }
}

/** Whether a restored upload had already failed before the restart: the user was notified then. */
const hadFailedBeforeRestart = ({ status, isJustInterrupted }: UploadTask) =>
  status === 'failed' && !isJustInterrupted

/** Identifies the current step of an upload. Does not change with the progress in that step. */
const stepKey = ({ status, message }: UploadTask) =>
  `${status} ${'said' in message ? message.said : message.text}`

function isUpdateDue(task: UploadTask, { task: previous, shownAt }: ShownNotice): boolean {
  // The task also changes when its job stores something: then there is nothing new to show.
  if (task.message === previous.message) return false
  return stepKey(task) !== stepKey(previous) || Date.now() - shownAt >= MIN_UPDATE_MS
}

/** Removes notifications that an earlier run of the app left for uploads that are gone. */
async function removeStaleNotices(): Promise<void> {
  const currentIds = getTasks().map(({ id }) => ID_PREFIX + id)
  for (const { id } of await getShownNotices()) {
    if (id.startsWith(ID_PREFIX) && !currentIds.includes(id)) void removeNotice(id)
  }
}
