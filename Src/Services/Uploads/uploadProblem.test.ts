import { RequestError } from '@/Core/Network'
import { TransportError } from '@/Platform/network/http'
import { buildMeaningfulResumableUploadError, toUploadMessage, UploadError } from './uploadProblem'

const MIB = 1024 ** 2
const photo = { isVideo: false, size: 50 * MIB }
const video = { isVideo: true, size: 40 * MIB - 1 }
const longVideo = { isVideo: true, size: 40 * MIB }
const stalled = new UploadError('stuck')

it.each([
  [stalled, photo, 'stuck'],
  [stalled, video, 'videoStuck'],
  [stalled, longVideo, 'longVideoStuck'],
  [new TransportError('timeout'), longVideo, 'longVideoStuck'],
  [new TransportError('unsent', 'No such file'), video, 'videoUnfit'],
  [new RequestError('Unsupported file type', 400), photo, 'fileUnfit'],
  [new RequestError('Too large', 413), longVideo, 'videoTooLarge'],
  [new TransportError(), longVideo, 'longVideoUnfinished'],
])('%s of %j is told as %s', (failure, file, text) => {
  expect(toUploadMessage(buildMeaningfulResumableUploadError(failure, file))).toEqual({ text })
})

it('says of a lost network what it means for an upload', () => {
  expect(
    toUploadMessage(buildMeaningfulResumableUploadError(new TransportError(), video)),
  ).toMatchObject({
    said: 'Upload failed. Check your internet connection and try again.',
  })
})
