import { type ClockAction, elapsedAt, reduceStoryClock, startClock } from './storyClock'

/** Opens the stories of three authors at `author` and applies the steps, each at its time. */
const applyActions = (author: number, ...actions: [at: number, step: ClockAction][]) =>
  actions.reduce(
    (clock, [time, action]) => reduceStoryClock(clock, action, time),
    startClock([3, 1, 3], author),
  )

const setPause = (
  reason: 'finger' | 'button' | 'cover' | 'away',
  isPaused: boolean,
): ClockAction => ({
  type: 'hold',
  reason,
  isPaused,
})
const loaded: ClockAction = { type: 'loaded', run: 1 }

it('starts once the story has loaded, and follows the playback of a video', () => {
  const waiting = applyActions(0, [0, { type: 'waiting', run: 1, isBuffering: false }])
  expect(elapsedAt(waiting, 9000)).toBe(0)

  const video = applyActions(
    0,
    [3000, { type: 'loaded', run: 1, lengthMs: 30_000 }],
    [8000, { type: 'waiting', run: 1, isBuffering: true }],
    [20_000, { type: 'waiting', run: 1, isBuffering: false }],
  )
  expect([video.lengthMs, elapsedAt(video, 21_000)]).toEqual([30_000, 6000])
  const corrected = reduceStoryClock(video, { type: 'position', run: 1, ms: 4000 }, 21_000)
  expect(elapsedAt(corrected, 22_000)).toBe(5000)
  expect(reduceStoryClock(corrected, { type: 'position', run: 1, ms: 5100 }, 22_000)).toBe(
    corrected,
  )
})

it.each([
  [
    'finger',
    [
      [1000, setPause('finger', true)],
      [9000, setPause('finger', false)],
    ],
    2000,
  ],
  [
    'a sheet over a finger',
    [
      [1000, setPause('finger', true)],
      [2000, setPause('cover', true)],
      [3000, setPause('finger', false)],
    ],
    1000,
  ],
  [
    'the pause button, ended by a finger',
    [
      [1000, setPause('button', true)],
      [2000, setPause('finger', true)],
      [3000, setPause('finger', false)],
    ],
    8000,
  ],
  ['an app behind others', [[500, setPause('away', true)]], 500],
] as const)('stands still for %s', (_why, actions, elapsed) => {
  const clock = applyActions(
    0,
    [0, loaded],
    ...actions.map(([time, action]) => [time, action] as [number, ClockAction]),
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
  const clock = applyActions(author, ...types.map((type) => [0, { type }] as [number, ClockAction]))
  expect(clock.isOver ? 'over' : [clock.authorIndex, clock.storyIndex]).toEqual(expected)
})

it('goes on after a story that could not be shown, without counting it as seen', () => {
  const broken = applyActions(0, [0, { type: 'loaded', run: 1, isBroken: true }])
  expect([broken.hasLoaded, elapsedAt(broken, 500)]).toEqual([false, 500])
})

it('ignores late events of an earlier story', () => {
  const clock = applyActions(0, [0, loaded], [100, { type: 'next' }], [200, loaded])
  expect(clock).toMatchObject({ storyIndex: 1, media: 'loading', runningSince: undefined })
})
