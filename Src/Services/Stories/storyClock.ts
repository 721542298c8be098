/**
 * Why a story is paused: a finger on it, the pause button, something that covers it (a sheet, a
 * dialog, another screen), or the app being locked or in the background.
 */
export type Hold = 'finger' | 'button' | 'cover' | 'away'

type Media = 'loading' | 'ready' | 'waiting'

/** Which story is shown, and how far it has played. Times are in milliseconds. */
export interface StoryClock {
  /** How many stories each author has. */
  counts: readonly number[]
  author: number
  story: number
  /** Changes each time a story starts, so that late events of the previous one are ignored. */
  run: number
  media: Media
  /** Whether the story has loaded without an error. Otherwise it does not count as seen. */
  isShown: boolean
  lengthMs: number
  /** How much of the story had played at `since`, or in total while it is not running. */
  elapsedMs: number
  /** When `elapsedMs` was measured, while the story is running; otherwise `undefined`. */
  since?: number
  holds: readonly Hold[]
  isOver: boolean
}

export type ClockStep =
  | { type: 'next' | 'previous' | 'nextAuthor' | 'previousAuthor' }
  | { type: 'hold'; why: Hold; on: boolean }
  /** `lengthMs`: the length of a video, if known; by default `USUAL_MS`. */
  | { type: 'loaded'; run: number; lengthMs?: number; isBroken?: boolean }
  /** A video has started (`on`) or stopped buffering. */
  | { type: 'waiting'; run: number; on: boolean }
  /** A video has played to its end. */
  | { type: 'ended'; run: number }
  /** The actual playback position of a video. */
  | { type: 'position'; run: number; ms: number }

const USUAL_MS = 6000
const SHORTEST_MS = 500
/** Smaller corrections are hardly visible in the progress bar and not worth a re-render. */
const DRIFT_MS = 300

export const startClock = (counts: readonly number[], author: number, story = 0): StoryClock => ({
  counts,
  author: Math.max(0, Math.min(author, counts.length - 1)),
  story,
  run: 1,
  media: 'loading',
  isShown: false,
  lengthMs: USUAL_MS,
  elapsedMs: 0,
  holds: [],
  isOver: counts.length === 0,
})

export const elapsedAt = ({ elapsedMs, since }: StoryClock, now: number): number =>
  since === undefined ? elapsedMs : elapsedMs + now - since

/** Starts a story from its beginning. Also ends a pause that was set with the button. */
const moveTo = (clock: StoryClock, author: number, story: number): StoryClock => ({
  ...clock,
  author,
  story,
  run: clock.run + 1,
  media: 'loading',
  isShown: false,
  lengthMs: USUAL_MS,
  elapsedMs: 0,
  since: undefined,
  holds: clock.holds.filter((why) => why !== 'button'),
})

const toAuthor = (clock: StoryClock, author: number): StoryClock =>
  author < clock.counts.length
    ? moveTo(clock, Math.max(0, author), 0)
    : { ...clock, isOver: true, since: undefined }

function hold(clock: StoryClock, why: Hold, on: boolean): StoryClock {
  if (clock.holds.includes(why) === on) return clock
  const isLifted = why === 'finger' && !on
  const others = clock.holds.filter((other) => other !== why && !(isLifted && other === 'button'))
  return { ...clock, holds: on ? [...others, why] : others }
}

function change(clock: StoryClock, step: ClockStep, now: number): StoryClock {
  const { author, story, counts } = clock
  if ('run' in step && step.run !== clock.run) return clock
  switch (step.type) {
    case 'next':
    case 'ended':
      return story + 1 < (counts[author] ?? 0)
        ? moveTo(clock, author, story + 1)
        : toAuthor(clock, author + 1)
    case 'previous':
      return story > 0 ? moveTo(clock, author, story - 1) : toAuthor(clock, author - 1)
    case 'nextAuthor':
      return toAuthor(clock, author + 1)
    case 'previousAuthor':
      return author > 0
        ? toAuthor(clock, author - 1)
        : moveTo(clock, author, Math.max(0, story - 1))
    case 'hold':
      return hold(clock, step.why, step.on)
    case 'loaded': {
      const { lengthMs = USUAL_MS, isBroken = false } = step
      const isShown = clock.isShown || !isBroken
      return { ...clock, media: 'ready', isShown, lengthMs: Math.max(SHORTEST_MS, lengthMs) }
    }
    case 'waiting':
      if (clock.media === 'loading') return clock
      return clock.media === (step.on ? 'waiting' : 'ready')
        ? clock
        : { ...clock, media: step.on ? 'waiting' : 'ready' }
    case 'position': {
      const isFar = Math.abs(elapsedAt(clock, now) - step.ms) > DRIFT_MS
      return isFar ? { ...clock, elapsedMs: step.ms, since: clock.since && now } : clock
    }
  }
}

/** Applies a step. The clock runs while the story is loaded, not buffering and not paused. */
export function storyClock(clock: StoryClock, step: ClockStep, now: number): StoryClock {
  if (clock.isOver) return clock
  const next = change(clock, step, now)
  const runs = next.media === 'ready' && !next.holds.length && !next.isOver
  if (runs === (next.since !== undefined)) return next
  return runs
    ? { ...next, since: now }
    : { ...next, elapsedMs: elapsedAt(next, now), since: undefined }
}
