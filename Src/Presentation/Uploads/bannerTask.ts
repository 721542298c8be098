import { isUnderWay } from '@/Services/Uploads/postUploadService'
import type { UploadTask } from '@/Services/Uploads/uploadTask.types'

interface Shown {
  task?: UploadTask
  /** What failed and was not dealt with. */
  failed: number
  /** The person wants to see no more of it for now. */
  isFolded: boolean
}

/** What is put away: the news of an upload, or its failure, which nobody has seen before it came. */
export const hidingKey = ({ id, status }: UploadTask): string =>
  status === 'failed' ? `${id} failed` : id

const isWaiting = ({ message }: UploadTask) =>
  'text' in message && message.text === 'waitingForNetwork'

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
