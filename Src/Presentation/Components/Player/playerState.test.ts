import {
  INITIAL_STATE,
  nextCheckAt,
  nextPlayerState,
  type PlayerEvent,
  type PlayerState,
} from './playerState'

const play: PlayerEvent = { type: 'wanted', shouldPlay: true }
const firstFrame: PlayerEvent = { type: 'pictured' }
const mediaError: PlayerEvent = { type: 'failed', kind: 'media' }
const networkError: PlayerEvent = { type: 'failed', kind: 'network' }
const positionAt = (sec: number): PlayerEvent => ({ type: 'at', sec })

/** Applies events in turn. A number lets that many seconds pass, with the checks due by then. */
function runPlayer(...steps: (number | PlayerEvent)[]): PlayerState {
  let state = INITIAL_STATE
  let now = 0
  for (const step of steps) {
    if (typeof step !== 'number') {
      state = nextPlayerState(state, step, now)
      continue
    }
    const end = now + step * 1000
    for (let due = nextCheckAt(state); due !== undefined && due <= end; due = nextCheckAt(state)) {
      now = Math.max(now, due)
      state = nextPlayerState(state, { type: 'checked' }, now)
    }
    now = end
  }
  return state
}

const repeat = (count: number, ...steps: (number | PlayerEvent)[]) =>
  Array.from({ length: count }, () => steps).flat()

it.each<[string, (number | PlayerEvent)[], Partial<PlayerState>]>([
  [
    'it loads and plays',
    [play, 1, firstFrame, 0.5, positionAt(0.5)],
    { phase: 'showing', playerNumber: 0 },
  ],
  [
    'a video that is not playing yet may load for as long as it takes',
    [60],
    { phase: 'loading', playerNumber: 0 },
  ],
  [
    'a stall of less than three seconds does not count as slow',
    [play, firstFrame, positionAt(2), 2.9],
    { isSlow: false },
  ],
  [
    'a longer stall counts as slow',
    [play, firstFrame, positionAt(2), 3.1],
    { isSlow: true, playerNumber: 0 },
  ],
  [
    'a rebuffer of five seconds keeps its player',
    [play, firstFrame, positionAt(2), 5, positionAt(2.5)],
    { isSlow: false, playerNumber: 0, phase: 'showing' },
  ],
  [
    'after nine seconds another player goes on where the first one stopped',
    [play, firstFrame, positionAt(2), 9.1],
    { playerNumber: 1, phase: 'loading', positionSec: 2 },
  ],
  ['no first picture within six seconds', [play, 6.1], { playerNumber: 1, isSlow: true }],
  [
    'a slow network gets more time with each player, and no video is given up',
    [play, 6 + 12 + 24 + 1],
    { playerNumber: 3, phase: 'loading' },
  ],
  [
    'a paused video never counts as slow',
    [play, firstFrame, { type: 'wanted', shouldPlay: false }, 99],
    { playerNumber: 0, isSlow: false },
  ],
  [
    'a dead address is given up at the fifth failure',
    [play, ...repeat(4, mediaError, 5), mediaError],
    { phase: 'gone' },
  ],
  [
    'a dead address is not given up at the fourth failure',
    [play, ...repeat(4, mediaError, 5)],
    { phase: 'loading', playerNumber: 4 },
  ],
  [
    'a video with a broken part is given up, not retried for ever',
    [play, ...repeat(5, firstFrame, positionAt(1), positionAt(2), mediaError, 5)],
    { phase: 'gone' },
  ],
  [
    'without a network it waits, however long',
    [play, ...repeat(40, networkError, 30)],
    { phase: 'loading', isOffline: true },
  ],
  [
    'a new player continues at once when the network is back',
    [play, firstFrame, positionAt(3), networkError, 0.1, { type: 'reconnected' }],
    { phase: 'loading', playerNumber: 1, positionSec: 3 },
  ],
  [
    'a video that plays does not care about networks',
    [play, firstFrame, positionAt(3), { type: 'reconnected' }],
    { phase: 'showing', playerNumber: 0 },
  ],
  [
    'a video that had lost its player continues where it stopped',
    [play, firstFrame, positionAt(4), { type: 'released' }, 60, play],
    { phase: 'loading', playerNumber: 1, positionSec: 4 },
  ],
])('%s', (_, story, expected) => {
  expect(runPlayer(...story)).toMatchObject(expected)
})
