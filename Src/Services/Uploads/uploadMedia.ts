import { deleteFile } from '@/Platform/files/files'
import { compressMedia } from './compressMedia'
import { mediaFile } from './mediaFile'
import { sendFile } from './sendFile'
import { problemOfFile } from './uploadProblem'
import type { UploadFile } from './uploadSession'
import type { UploadMedia, UploadRun, UploadStep } from './uploadTask.types'

const SESSIONS = 'sessions'

/** Byte counts are known to a percent only when all is done: that is for the server to say. */
const percentOf = (bytes: number, total: number) =>
  Math.min(99, Math.max(1, Math.round((bytes / total) * 100)))

async function prepare({ signal, report }: UploadRun, media: readonly UploadMedia[]) {
  const ready: UploadMedia[] = []
  for (const [index, item] of media.entries()) {
    const values = { itemType: item.kind, current: index + 1, total: media.length }
    const text = media.length > 1 ? 'preparingItem' : 'preparing'
    report({ status: 'processing', text, values })
    ready.push(await compressMedia(item, signal))
    signal.throwIfAborted?.()
  }
  return ready
}

/**
 * Makes the photos and videos of a task smaller and sends them, one after the other. Gives the ids
 * of their upload sessions, in the same order. A second try goes on where the first one ended.
 */
export async function uploadMedia(run: UploadRun, media = run.media): Promise<string[]> {
  const prepared = await prepare(run, media)
  try {
    return await sendAll(run, await Promise.all(prepared.map(mediaFile)), prepared)
  } finally {
    for (const [index, { address }] of prepared.entries()) {
      if (address !== media[index]?.address) void deleteFile(address)
    }
  }
}

async function sendAll(run: UploadRun, files: UploadFile[], media: UploadMedia[]) {
  const sessions = [...(run.recall<(string | null)[]>(SESSIONS) ?? [])]
  const total = files.reduce((sum, { size }) => sum + size, 0)
  const ids: string[] = []
  let before = 0
  for (const [index, file] of files.entries()) {
    const report = (bytes: number, text: UploadStep) => {
      const percent = percentOf(before + bytes, total)
      run.report({ text, percent, values: { percent } })
    }
    try {
      const id = await sendFile(file, {
        signal: run.signal,
        sessionId: sessions[index] ?? undefined,
        onSession(id) {
          sessions[index] = id
          run.remember(SESSIONS, sessions)
        },
        onSent: report,
        onOffline: () => run.report({ text: 'waitingForNetwork' }),
      })
      ids.push(id)
    } catch (failure) {
      const isVideo = media[index]?.kind === 'video'
      throw problemOfFile(failure, { isVideo, size: file.size })
    }
    before += file.size
  }
  return ids
}
