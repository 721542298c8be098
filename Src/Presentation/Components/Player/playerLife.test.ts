/*
 * Tests the rules for a video's player as short stories, on a simulated clock, so that no test
 * really waits. `live` starts with `NEW_LIFE` at time 0, passes each event to `playerLife` with
 * the current time, and lets the checks that `nextCheck` asks for happen in between. Each row of
 * the table has a name, a story and the fields expected at its end.
 */
import { NEW_LIFE, nextCheck, type PlayerEvent, type PlayerLife, playerLife } from './playerLife'

const wanted: PlayerEvent = { type: 'wanted', on: true }
const pictured: PlayerEvent = { type: 'pictured' }
const broken: PlayerEvent = { type: 'failed', kind: 'media' }
/**
 * Unlike `broken`, this failure does not count towards giving up: 40 in a row still leave the
 * video loading, while five broken ones end it.
 */
const offline: PlayerEvent = { type: 'failed', kind: 'network' }
const at = (sec: number): PlayerEvent => ({ type: 'at', sec })

/** Applies events in turn. A number lets that many seconds pass, with the checks due by then. */
function live(...story: (number | PlayerEvent)[]): PlayerLife {
  let life = NEW_LIFE
  let now = 0
  for (const step of story) {
    // Events take no time: those in a row without a number between them happen at the same moment.
    if (typeof step !== 'number') {
      life = playerLife(life, step, now)
      continue
    }
    const until = now + step * 1000
    // Asks for the next check again after each one, as a check can change when the next is due.
    // One due exactly at `until` still runs.
    for (let due = nextCheck(life); due !== undefined && due <= until; due = nextCheck(life)) {
      // A check may have been due before now; the clock must not go back for it.
      now = Math.max(now, due)
      life = playerLife(life, { type: 'checked' }, now)
    }
    // Passes the time left after the last check: with 6.1 seconds and a check at 6000, the clock
    // still ends at 6100.
    now = until
  }
  return life
}

/**
 * Repeats the steps in order: `times(2, broken, 5)` gives `broken, 5, broken, 5`.
 */
const times = (count: number, ...steps: (number | PlayerEvent)[]) =>
  Array.from({ length: count }, () => steps).flat()

// The waits for a first picture double from 6 seconds: three players use up 6 + 12 + 24 = 42, so
// at 43 the fourth one, number 3, is loading.
it.each<[string, (number | PlayerEvent)[], Partial<PlayerLife>]>([
  ['it loads and plays', [wanted, 1, pictured, 0.5, at(0.5)], { phase: 'showing', player: 0 }],
  [
    'a video that is not playing yet may load for as long as it takes',
    [60],
    { phase: 'loading', player: 0 },
  ],
  [
    'a stall of less than three seconds does not count as slow',
    [wanted, pictured, at(2), 2.9],
    { isSlow: false },
  ],
  ['a longer stall counts as slow', [wanted, pictured, at(2), 3.1], { isSlow: true, player: 0 }],
  [
    'a rebuffer of five seconds keeps its player',
    [wanted, pictured, at(2), 5, at(2.5)],
    { isSlow: false, player: 0, phase: 'showing' },
  ],
  [
    'after nine seconds another player goes on where the first one stopped',
    [wanted, pictured, at(2), 9.1],
    { player: 1, phase: 'loading', positionSec: 2 },
  ],
  ['no first picture within six seconds', [wanted, 6.1], { player: 1, isSlow: true }],
  [
    'a slow network gets more time with each player, and no video is given up',
    [wanted, 6 + 12 + 24 + 1],
    { player: 3, phase: 'loading' },
  ],
  [
    'a paused video never counts as slow',
    [wanted, pictured, { type: 'wanted', on: false }, 99],
    { player: 0, isSlow: false },
  ],
  [
    'a dead address is given up at the fifth failure',
    [wanted, ...times(4, broken, 5), broken],
    { phase: 'gone' },
  ],
  [
    'a dead address is not given up at the fourth failure',
    [wanted, ...times(4, broken, 5)],
    { phase: 'loading', player: 4 },
  ],
  [
    'a video with a broken part is given up, not retried for ever',
    [wanted, ...times(5, pictured, at(1), at(2), broken, 5)],
    { phase: 'gone' },
  ],
  [
    'without a network it waits, however long',
    [wanted, ...times(40, offline, 30)],
    { phase: 'loading', isOffline: true },
  ],
  [
    'a new player continues at once when the network is back',
    [wanted, pictured, at(3), offline, 0.1, { type: 'reconnected' }],
    { phase: 'loading', player: 1, positionSec: 3 },
  ],
  [
    'a video that plays does not care about networks',
    [wanted, pictured, at(3), { type: 'reconnected' }],
    { phase: 'showing', player: 0 },
  ],
  [
    'a video that had lost its player continues where it stopped',
    [wanted, pictured, at(4), { type: 'released' }, 60, wanted],
    { phase: 'loading', player: 1, positionSec: 4 },
  ],
])('%s', (_, story, expected) => {
  // Compares just the fields that the row names.
  expect(live(...story)).toMatchObject(expected)
})
