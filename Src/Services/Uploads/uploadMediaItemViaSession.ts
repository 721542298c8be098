import { isRefusal } from '@/Core/Network'
import { TransportError } from '@/Platform/network/http'
import { nativeUpload } from './nativeUpload'
import { pause, untilOnline } from './untilOnline'
import { UploadError } from './uploadProblem'
import {
  completeUploadSessionRequest,
  createUploadSessionRequest,
  fetchUploadSessionState,
  type MediaUploadSource,
  SMALLEST_CHUNK,
  sendChunk,
  type UploadSession,
} from './uploadSession'
import type { UploadStep } from './uploadTask.types'

interface FileProgress {
  signal: AbortSignal
  /** The session of an earlier try. */
  sessionId?: string
  onSession(id: string): void
  onSent(bytes: number, step: UploadStep): void
  onOffline(): void
}

/** Between tries that brought nothing. After the last one the upload fails; it can be taken up again. */
const WAITS_MS = [1000, 2500, 5000, 9000, 15_000, 30_000]
/** What the server refuses in an open session may go through from where the session stands. */
const MOST_REFUSALS = 3

/**
 * Sends one file in parts and gives the session that holds it. The server says where to go on, so
 * a lost answer, a lost network or a closed app costs no more than the part that was on its way.
 */
export async function uploadMediaItemViaSession(
  file: MediaUploadSource,
  progress: FileProgress,
): Promise<string> {
  const { signal } = progress
  let session: UploadSession | null = null
  const native = file.mimeType.startsWith('video/') ? nativeUpload() : undefined
  const sendPart = native ?? sendChunk
  const onSent = (bytes: number) => progress.onSent(bytes, native ? 'sendingVideo' : 'sending')
  let { sessionId } = progress
  let largestChunk = Number.POSITIVE_INFINITY
  let failed: { from: number; chunkSize: number } | null = null
  let idleTries = 0
  /** Each end and each new session takes one for good, or a file that is never kept goes out for ever. */
  let lostTries = 0
  let isAtEnd = false
  let wentBack = false

  for (;;) {
    try {
      if (!session) {
        session = await takeUp(sessionId, file, signal)
        const isSame = session.id === sessionId
        if (!isSame) progress.onSession(session.id)
        if (idleTries) progress.onSent(session.offset, stepAfter(isAtEnd, isSame))
        if (failed && !isSame) lostTries += 1
        // A part can arrive although its answer says nothing, or is lost.
        if (failed && isSame && session.offset > failed.from) idleTries = lostTries
        else if (failed) largestChunk = Math.max(SMALLEST_CHUNK, Math.floor(failed.chunkSize / 2))
        failed = null
        sessionId = session.id
      }
      while (!session.isComplete && session.offset < file.size) {
        const chunkSize = Math.min(session.chunkSize, largestChunk)
        const offset = await sendPart({ ...session, chunkSize }, file, signal, onSent)
        // The server can hold less than was thought, but not again and again.
        const goesBack = offset < session.offset
        if (offset === session.offset || (goesBack && wentBack)) throw new UploadError('stuck')
        wentBack = goesBack
        session = { ...session, offset: Math.min(offset, file.size) }
        onSent(session.offset)
        idleTries = lostTries
      }
      isAtEnd = true
      lostTries += 1
      if (!session.isComplete) await completeUploadSessionRequest(session, file, signal)
      return session.id
    } catch (failure) {
      const wait = WAITS_MS[idleTries]
      const chunkSize = Math.min(session?.chunkSize ?? SMALLEST_CHUNK, largestChunk)
      const isOfPart = session !== null && idleTries < MOST_REFUSALS
      if (signal.aborted || wait === undefined || isFinal(failure, chunkSize, isOfPart)) {
        throw failure
      }
      idleTries += 1
      if (session) failed = { from: session.offset, chunkSize }
      session = null
      await untilOnline(signal, progress.onOffline)
      await pause(wait, signal)
      if (signal.aborted) throw failure
    }
  }
}

const stepAfter = (wasAtEnd: boolean, isSameSession: boolean): UploadStep =>
  wasAtEnd
    ? isSameSession
      ? 'finalizing'
      : 'reestablishing'
    : isSameSession
      ? 'recovering'
      : 'reconnecting'

/** The session of an earlier try, when the server still has it and it is of this very file. */
async function takeUp(id: string | undefined, file: MediaUploadSource, signal: AbortSignal) {
  const known = id ? await fetchUploadSessionState(id, signal) : null
  const isOfFile = known && (known.fileSize === 0 || known.fileSize === file.size)
  return isOfFile ? known : createUploadSessionRequest(file, signal)
}

/** The session is gone, or further on than was thought: the next try asks it. */
const LOST_TRACK = [404, 409]

/** Too large may be said of the part alone: smaller ones are tried first. */
function isFinal(failure: unknown, chunkSize: number, isOfPart: boolean): boolean {
  if (failure instanceof TransportError) return failure.kind === 'unsent'
  if (!isRefusal(failure) || isOfPart || LOST_TRACK.includes(failure.statusCode ?? 0)) return false
  return failure.statusCode !== 413 || chunkSize <= SMALLEST_CHUNK
}
