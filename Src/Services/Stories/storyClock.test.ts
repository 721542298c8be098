import { type ClockStep, elapsedAt, startClock, storyClock } from './storyClock'

/** Opens the stories of three authors at `author` and applies the steps, each at its time. */
const after = (author: number, ...steps: [at: number, step: ClockStep][]) =>
  steps.reduce((clock, [at, step]) => storyClock(clock, step, at), startClock([3, 1, 3], author))

const hold = (why: 'finger' | 'button' | 'cover' | 'away', on: boolean): ClockStep => ({
  type: 'hold',
  why,
  on,
})
const loaded: ClockStep = { type: 'loaded', run: 1 }

it('starts once the story has loaded, and follows the playback of a video', () => {
  const waiting = after(0, [0, { type: 'waiting', run: 1, on: false }])
  expect(elapsedAt(waiting, 9000)).toBe(0)

  const video = after(
    0,
    [3000, { type: 'loaded', run: 1, lengthMs: 30_000 }],
    [8000, { type: 'waiting', run: 1, on: true }],
    [20_000, { type: 'waiting', run: 1, on: false }],
  )
  expect([video.lengthMs, elapsedAt(video, 21_000)]).toEqual([30_000, 6000])
  const corrected = storyClock(video, { type: 'position', run: 1, ms: 4000 }, 21_000)
  expect(elapsedAt(corrected, 22_000)).toBe(5000)
  expect(storyClock(corrected, { type: 'position', run: 1, ms: 5100 }, 22_000)).toBe(corrected)
})

it.each([
  [
    'finger',
    [
      [1000, hold('finger', true)],
      [9000, hold('finger', false)],
    ],
    2000,
  ],
  [
    'a sheet over a finger',
    [
      [1000, hold('finger', true)],
      [2000, hold('cover', true)],
      [3000, hold('finger', false)],
    ],
    1000,
  ],
  [
    'the pause button, ended by a finger',
    [
      [1000, hold('button', true)],
      [2000, hold('finger', true)],
      [3000, hold('finger', false)],
    ],
    8000,
  ],
  ['an app behind others', [[500, hold('away', true)]], 500],
] as const)('stands still for %s', (_why, steps, elapsed) => {
  const clock = after(
    0,
    [0, loaded],
    ...steps.map(([at, step]) => [at, step] as [number, ClockStep]),
  )
  expect(elapsedAt(clock, 10_000)).toBe(elapsed)
})

it.each([
  // the author at the start, the steps, and the author and story at the end
  [0, ['next'], [0, 1]],
  [0, ['next', 'next', 'next'], [1, 0]],
  [0, ['next', 'next', 'previousAuthor'], [0, 1]],
  [0, ['previous'], [0, 0]],
  [1, ['previous'], [0, 0]],
  [2, ['next', 'previousAuthor', 'nextAuthor'], [2, 0]],
  [1, ['next', 'nextAuthor'], 'over'],
  [2, ['nextAuthor', 'previous'], 'over'],
] as const)('from author %d: %j', (author, types, expected) => {
  const clock = after(author, ...types.map((type) => [0, { type }] as [number, ClockStep]))
  expect(clock.isOver ? 'over' : [clock.author, clock.story]).toEqual(expected)
})

it('goes on after a story that could not be shown, without counting it as seen', () => {
  const broken = after(0, [0, { type: 'loaded', run: 1, isBroken: true }])
  expect([broken.isShown, elapsedAt(broken, 500)]).toEqual([false, 500])
})

it('ignores late events of an earlier story', () => {
  const clock = after(0, [0, loaded], [100, { type: 'next' }], [200, loaded])
  expect(clock).toMatchObject({ story: 1, media: 'loading', since: undefined })
})
