import { type CaptureStep, flickCaptureReducer, startCapture } from './flickCapture'

const photo = (fileUrl: string, run = 1): CaptureStep => ({ type: 'photo', run, fileUrl })
const after = (...steps: CaptureStep[]) => steps.reduce(flickCaptureReducer, startCapture('back'))
const pressed: CaptureStep = { type: 'pressed' }
const switched: CaptureStep = { type: 'switched' }
const failed: CaptureStep = { type: 'failed', run: 1 }

it.each([
  ['one photo with each camera', [pressed, photo('a'), photo('b')], 'taken', 'back', ['a', 'b']],
  ['begun with the front camera', [switched, pressed, photo('a')], 'second', 'back', ['a']],
  [
    'cameras that are switched while it runs',
    [pressed, switched, photo('a'), switched],
    'second',
    'front',
    ['a'],
  ],
  ['a second press', [pressed, pressed, photo('a')], 'second', 'front', ['a']],
  ['a first photo that fails', [pressed, failed], 'ready', 'back', []],
  ['a second photo that fails', [pressed, photo('a'), failed], 'ready', 'back', []],
  ['a photo that comes after the failure', [pressed, failed, photo('a')], 'ready', 'back', []],
  ['a photo of an earlier try', [pressed, failed, pressed, photo('a')], 'first', 'back', []],
] as const)('takes %s', (_what, steps, state, side, photos) => {
  expect(after(...steps)).toMatchObject({ state, side, photos })
})
