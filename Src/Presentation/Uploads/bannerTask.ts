import { isInProgress } from '@/Services/Uploads/postUploadService'
import type { UploadTask } from '@/Services/Uploads/uploadTask.types'

interface Banner {
  task?: UploadTask
  /** How many uploads have failed and still need a decision by the user. */
  failedCount: number
  /** The user has hidden the banner: only a small button is left. */
  isCollapsed: boolean
}

/** Whether the upload waits for a network. */
const isWaiting = ({ message }: UploadTask) =>
  'text' in message && message.text === 'waitingForNetwork'

/** Whether the banner stays until the user hides it or the upload goes on. */
export const isPersistent = (task: UploadTask): boolean =>
  task.status === 'failed' || isWaiting(task)

/**
 * Key of a hidden banner. Changes if the upload fails or has to wait: the banner then reappears.
 */
export const bannerKey = (task: UploadTask): string =>
  task.status === 'failed' ? `${task.id} failed` : isWaiting(task) ? `${task.id} waits` : task.id

/**
 * Picks the upload for the banner: a failed one that the user has not hidden, else the latest one
 * if it is running and not hidden, else a hidden failed one. Skips a running post, as the phone's
 * notification is enough, unless the post waits for a network or notifications are off.
 */
export function pickBannerTask(
  tasks: readonly UploadTask[],
  hidden: ReadonlySet<string>,
  hasNotifications: boolean,
): Banner {
  const failed = tasks.filter(({ status }) => status === 'failed')
  const isHidden = (task: UploadTask) => hidden.has(bannerKey(task))
  const visibleFailure = failed.find((task) => !isHidden(task))
  const [latest] = tasks
  const needsBanner = latest?.kind !== 'post' || isWaiting(latest) || !hasNotifications
  const running = latest && isInProgress(latest) && needsBanner && !isHidden(latest)
  const task = visibleFailure ?? (running ? latest : failed[0])
  return { task, failedCount: failed.length, isCollapsed: Boolean(task && isHidden(task)) }
}
