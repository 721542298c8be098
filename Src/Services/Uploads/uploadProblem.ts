import {
  API_ENDPOINTS,
  extractApiErrorMessage,
  hasMessage,
  isFinalRefusal,
  normalizeTransportErrorMessage,
  RequestError,
} from '@/Core/Network'
import { TransportError } from '@/Platform/network/http'
import { LARGE_VIDEO_SIZE } from './largeVideos'
import type { UploadMessage, UploadProblem } from './uploadTask.types'

export class UploadError extends Error {
  override name = 'UploadError'

  constructor(readonly problem: UploadProblem) {
    super(problem)
  }
}

export const isTooManyPosts = hasMessage(/too many posts/i)

const statusOf = (failure: unknown) =>
  failure instanceof RequestError ? failure.statusCode : undefined

/** Whether the phone cannot send the file, or the server refuses it as invalid or unsupported. */
const isUnsupported = (failure: unknown) =>
  failure instanceof TransportError
    ? failure.kind === 'unsent'
    : isFinalRefusal(failure) && /invalid|unsupported/i.test(failure.message)

const hasStalled = (failure: unknown) =>
  failure instanceof TransportError
    ? failure.kind !== 'no-reply'
    : statusOf(failure) === 408 || (failure instanceof UploadError && failure.problem === 'stuck')

/** Turns the failure of an upload into an error with advice for this kind of file, if possible. */
export function buildMeaningfulResumableUploadError(
  failure: unknown,
  file: { isVideo: boolean; size: number },
): unknown {
  const { isVideo, size } = file
  const isLongVideo = isVideo && size >= LARGE_VIDEO_SIZE
  if (statusOf(failure) === 413) return new UploadError(isVideo ? 'videoTooLarge' : 'fileTooLarge')
  if (isUnsupported(failure)) return new UploadError(isVideo ? 'videoUnfit' : 'fileUnfit')
  if (hasStalled(failure)) {
    return new UploadError(isLongVideo ? 'longVideoStuck' : isVideo ? 'videoStuck' : 'stuck')
  }
  if (failure instanceof UploadError) return failure
  return isLongVideo && !isFinalRefusal(failure) ? new UploadError('longVideoUnfinished') : failure
}

/**
 * What to tell the person: a text of the app, or the server's own message (`said`). `isByContest`:
 * if it was a contest entry, the contest may be the reason. Some servers refuse one with status 500.
 */
export function toUploadMessage(failure: unknown): UploadMessage {
  if (failure instanceof UploadError) return { text: failure.problem }
  if (isTooManyPosts(failure)) return { text: 'tooMany' }
  const message =
    failure instanceof TransportError
      ? normalizeTransportErrorMessage(failure, API_ENDPOINTS.uploads.sessions)
      : extractApiErrorMessage(failure, '')
  const isByContest = isFinalRefusal(failure) || hasMessage(/contest/i)(failure)
  return message ? { said: message, isByContest } : { text: 'failed', isByContest }
}
