import { toVideoProblem } from './videoProblem'

test.each([
  ['A playback exception has occurred: Source error Response code: 404', 'media'],
  ['A playback exception has occurred: Source error Response code: 503', 'network'],
  ['A playback exception has occurred: Source error Response code: 429', 'network'],
  ['Source error None of the available extractors could read the stream.', 'media'],
  ['MediaCodecVideoRenderer error, Decoder init failed: c2.android.avc.decoder', 'media'],
  ['Source error Unable to connect', 'network'],
  ['', 'network'],
])('tells from the message whether a retry can help: %s', (message, kind) => {
  expect(toVideoProblem(message)).toEqual({ kind, message })
})
