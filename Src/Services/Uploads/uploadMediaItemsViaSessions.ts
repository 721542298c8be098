import { compressMediaForUpload, deleteSmallerCopies } from './compressMediaForUpload'
import { mediaFile } from './mediaFile'
import { expectRunning } from './untilOnline'
import { uploadMediaItemViaSession } from './uploadMediaItemViaSession'
import { buildMeaningfulResumableUploadError } from './uploadProblem'
import type { MediaUploadSource } from './uploadSession'
import type { UploadMediaItem, UploadStep, UploadTaskContext } from './uploadTask.types'

const SESSIONS = 'sessions'

/** Makes the next try upload all files again. */
export const forgetSentMedia = (run: UploadTaskContext): void => run.remember(SESSIONS, undefined)

/** At most 99: the upload is only complete when the server says so. */
const percentOf = (bytes: number, total: number) =>
  Math.min(99, Math.max(1, Math.round((bytes / total) * 100)))

async function compressMediaForUploadQueue(
  { signal, report }: UploadTaskContext,
  media: readonly UploadMediaItem[],
) {
  const ready: UploadMediaItem[] = []
  for (const [index, item] of media.entries()) {
    const values = { itemType: item.kind, current: index + 1, total: media.length }
    const text = media.length > 1 ? 'preparingItem' : 'preparing'
    report({ status: 'processing', text, values })
    ready.push(await compressMediaForUpload(item, { signal }))
    expectRunning(signal)
  }
  return ready
}

/**
 * Compresses the photos and videos of a task, then uploads them one after the other. Resolves to
 * the ids of their upload sessions, in the same order. A retry resumes these sessions.
 */
export async function uploadMediaItemsViaSessions(
  run: UploadTaskContext,
  media = run.media,
): Promise<string[]> {
  const prepared = await compressMediaForUploadQueue(run, media)
  try {
    return await sendAll(run, await Promise.all(prepared.map(mediaFile)), prepared)
  } finally {
    deleteSmallerCopies(prepared, media)
  }
}

async function sendAll(
  run: UploadTaskContext,
  files: MediaUploadSource[],
  media: UploadMediaItem[],
) {
  const sessions = [...(run.recall<(string | null)[]>(SESSIONS) ?? [])]
  const totalBytes = files.reduce((sum, { size }) => sum + size, 0)
  const ids: string[] = []
  let completedBytes = 0
  for (const [index, file] of files.entries()) {
    const reportOffsetProgress = (bytes: number, text: UploadStep) => {
      const percent = percentOf(completedBytes + bytes, totalBytes)
      run.report({ text, percent, values: { percent } })
    }
    try {
      const id = await uploadMediaItemViaSession(file, {
        signal: run.signal,
        sessionId: sessions[index] ?? undefined,
        onSession(id) {
          sessions[index] = id
          run.remember(SESSIONS, sessions)
        },
        onSent: reportOffsetProgress,
        onOffline: () => run.report({ text: 'waitingForNetwork' }),
      })
      ids.push(id)
    } catch (failure) {
      const isVideo = media[index]?.kind === 'video'
      throw buildMeaningfulResumableUploadError(failure, { isVideo, size: file.size })
    }
    completedBytes += file.size
  }
  return ids
}
