import type { UploadTask } from '@/Services/Uploads/uploadTask.types'

/**
 * Which upload the banner shows: what failed, until the person has dealt with it, else the latest
 * one under way. Posts under way have their notice alone.
 */
export function bannerTask(
  tasks: readonly UploadTask[],
  hidden: ReadonlySet<string>,
): { task?: UploadTask; failed: number } {
  const failed = tasks.filter((task) => task.status === 'failed' && !hidden.has(task.id))
  const [latest] = tasks
  const isUnderWay = latest?.status === 'uploading' || latest?.status === 'processing'
  const running = isUnderWay && latest.kind !== 'post' && !hidden.has(latest.id)
  return { task: failed[0] ?? (running ? latest : undefined), failed: failed.length }
}
