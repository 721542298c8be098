import type { UploadTask } from '@/Services/Uploads/uploadTask.types'

interface Shown {
  task?: UploadTask
  /** What failed and was not dealt with. */
  failed: number
  /** The person wants to see no more of it for now. */
  isFolded: boolean
}

/**
 * Which upload the banner shows: what failed, until the person has dealt with it, else the latest
 * one under way. Posts under way have their notice alone.
 */
export function bannerTask(tasks: readonly UploadTask[], hidden: ReadonlySet<string>): Shown {
  const failed = tasks.filter(({ status }) => status === 'failed')
  const news = failed.find(({ id }) => !hidden.has(id))
  const [latest] = tasks
  const isUnderWay = latest?.status === 'uploading' || latest?.status === 'processing'
  const running = isUnderWay && latest.kind !== 'post' && !hidden.has(latest.id)
  const task = news ?? (running ? latest : failed[0])
  return { task, failed: failed.length, isFolded: Boolean(task && hidden.has(task.id)) }
}
