import { extractApiErrorMessage, isRefusal, RequestError } from '@/Core/Network'
import { TransportError } from '@/Platform/network/http'
import type { UploadMessage, UploadProblem } from './uploadTask.types'

export class UploadError extends Error {
  override name = 'UploadError'

  constructor(readonly problem: UploadProblem) {
    super(problem)
  }
}

const LONG_VIDEO = 40 * 1024 * 1024
export const TOO_MANY = /too many posts/i

const statusOf = (failure: unknown) =>
  failure instanceof RequestError ? failure.statusCode : undefined

/** What a failed file means to the person: videos have other ways out than photos. */
export function problemOfFile(failure: unknown, file: { isVideo: boolean; size: number }): unknown {
  const { isVideo, size } = file
  const isLong = isVideo && size >= LONG_VIDEO
  if (failure instanceof UploadError) return failure
  if (failure instanceof TransportError && failure.kind === 'unsent') {
    return new UploadError('fileGone')
  }
  const isStuck = failure instanceof TransportError && failure.kind !== 'no-reply'
  if (isStuck || statusOf(failure) === 408) {
    return new UploadError(isLong ? 'longVideoStuck' : isVideo ? 'videoStuck' : 'stuck')
  }
  if (statusOf(failure) === 413) return new UploadError(isVideo ? 'videoTooLarge' : 'fileTooLarge')
  return isLong && !isRefusal(failure) ? new UploadError('longVideoUnfinished') : failure
}

export function messageOfFailure(failure: unknown): UploadMessage {
  if (failure instanceof UploadError) return { text: failure.problem }
  const said = extractApiErrorMessage(failure, '')
  if (TOO_MANY.test(said)) return { text: 'tooMany' }
  return said ? { said } : { text: 'failed' }
}
