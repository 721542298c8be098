import { isUnderWay } from '@/Services/Uploads/postUploadService'
import type { UploadTask } from '@/Services/Uploads/uploadTask.types'

interface Shown {
  task?: UploadTask
  /** What failed and was not dealt with. */
  failed: number
  /** The person wants to see no more of it for now. */
  isFolded: boolean
}

/** For a network: until it has come, nothing else says where the post is. */
const isWaiting = ({ message }: UploadTask) =>
  'text' in message && message.text === 'waitingForNetwork'

/** Whether the banner stays until the person puts it away, or things have changed. */
export const isLasting = (task: UploadTask): boolean => task.status === 'failed' || isWaiting(task)

/** What is put away: the news of an upload, or what lasts, which nobody has seen before it came. */
export const hidingKey = (task: UploadTask): string =>
  task.status === 'failed' ? `${task.id} failed` : isWaiting(task) ? `${task.id} waits` : task.id

/**
 * Which upload the banner shows: what failed, until the person has dealt with it, else the latest
 * one under way. Posts under way have their notice alone, unless they wait for a network or the
 * phone shows no notices: then nothing else would say where the post is.
 */
export function bannerTask(
  tasks: readonly UploadTask[],
  hidden: ReadonlySet<string>,
  hasNotices: boolean,
): Shown {
  const failed = tasks.filter(({ status }) => status === 'failed')
  const isHidden = (task: UploadTask) => hidden.has(hidingKey(task))
  const news = failed.find((task) => !isHidden(task))
  const [latest] = tasks
  const isNews = latest?.kind !== 'post' || isWaiting(latest) || !hasNotices
  const running = latest && isUnderWay(latest) && isNews && !isHidden(latest)
  const task = news ?? (running ? latest : failed[0])
  return { task, failed: failed.length, isFolded: Boolean(task && isHidden(task)) }
}
