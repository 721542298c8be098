import { compressMediaForUpload, deleteSmallerCopies } from './compressMediaForUpload'
import { toUploadSource } from './mediaFile'
import { throwIfAborted } from './untilOnline'
import { uploadMediaItemViaSession } from './uploadMediaItemViaSession'
import { buildMeaningfulResumableUploadError } from './uploadProblem'
import type { MediaUploadSource } from './uploadSession'
import type { UploadMediaItem, UploadStep, UploadTaskContext } from './uploadTask.types'

const SESSIONS_KEY = 'sessions'

/** Makes the next try upload all files again. */
export const forgetSentMedia = (task: UploadTaskContext): void =>
  task.remember(SESSIONS_KEY, undefined)

/** At most 99: the upload is only complete when the server says so. */
const percentOf = (bytes: number, total: number) =>
  Math.min(99, Math.max(1, Math.round((bytes / total) * 100)))

async function compressMediaForUploadQueue(
  { signal, report }: UploadTaskContext,
  media: readonly UploadMediaItem[],
) {
  const compressed: UploadMediaItem[] = []
  for (const [index, item] of media.entries()) {
    const values = { itemType: item.kind, current: index + 1, total: media.length }
    const text = media.length > 1 ? 'preparingItem' : 'preparing'
    report({ status: 'processing', text, values })
    compressed.push(await compressMediaForUpload(item, { signal }))
    throwIfAborted(signal)
  }
  return compressed
}

/**
 * Compresses the photos and videos of a task, then uploads them one after the other. Resolves to
 * the ids of their upload sessions, in the same order. A retry resumes these sessions.
 */
export async function uploadMediaItemsViaSessions(
  task: UploadTaskContext,
  media = task.media,
): Promise<string[]> {
  const compressed = await compressMediaForUploadQueue(task, media)
  try {
    return await uploadFiles(task, await Promise.all(compressed.map(toUploadSource)), compressed)
  } finally {
    deleteSmallerCopies(compressed, media)
  }
}

async function uploadFiles(
  task: UploadTaskContext,
  files: MediaUploadSource[],
  media: UploadMediaItem[],
) {
  const storedSessionIds = [...(task.recall<(string | null)[]>(SESSIONS_KEY) ?? [])]
  const totalBytes = files.reduce((sum, { size }) => sum + size, 0)
  const sessionIds: string[] = []
  let completedBytes = 0
  for (const [index, file] of files.entries()) {
    const reportOffsetProgress = (bytes: number, text: UploadStep) => {
      const percent = percentOf(completedBytes + bytes, totalBytes)
      task.report({ text, percent, values: { percent } })
    }
    try {
      const sessionId = await uploadMediaItemViaSession(file, {
        signal: task.signal,
        sessionId: storedSessionIds[index] ?? undefined,
        onSession(newSessionId) {
          storedSessionIds[index] = newSessionId
          task.remember(SESSIONS_KEY, storedSessionIds)
        },
        onSent: reportOffsetProgress,
        onOffline: () => task.report({ text: 'waitingForNetwork' }),
      })
      sessionIds.push(sessionId)
    } catch (failure) {
      const isVideo = media[index]?.kind === 'video'
      throw buildMeaningfulResumableUploadError(failure, { isVideo, size: file.size })
    }
    completedBytes += file.size
  }
  return sessionIds
}
