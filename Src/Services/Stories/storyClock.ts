/**
 * Why a story is paused: a finger on it, the pause button, something that covers it (a sheet, a
 * dialog, another screen), or the app being locked or in the background.
 */
export type PauseReason = 'finger' | 'button' | 'cover' | 'away'

type MediaState = 'loading' | 'ready' | 'waiting'

/** Which story is shown, and how far it has played. Times are in milliseconds. */
export interface StoryClock {
  /** How many stories each author has. */
  storyCounts: readonly number[]
  authorIndex: number
  storyIndex: number
  /** Changes each time a story starts, so that late events of the previous one are ignored. */
  run: number
  media: MediaState
  /** Whether the story has loaded without an error. Otherwise it does not count as seen. */
  hasLoaded: boolean
  lengthMs: number
  /** How much of the story had played at `runningSince`, or in total while it is not running. */
  elapsedMs: number
  /** When `elapsedMs` was measured, while the story is running; otherwise `undefined`. */
  runningSince?: number
  pauseReasons: readonly PauseReason[]
  isOver: boolean
}

export type ClockAction =
  | { type: 'next' | 'previous' | 'nextAuthor' | 'previousAuthor' }
  | { type: 'hold'; reason: PauseReason; isPaused: boolean }
  /** `lengthMs`: the length of a video, if known; by default `DEFAULT_LENGTH_MS`. */
  | { type: 'loaded'; run: number; lengthMs?: number; isBroken?: boolean }
  /** A video has started or stopped buffering. */
  | { type: 'waiting'; run: number; isBuffering: boolean }
  /** A video has played to its end. */
  | { type: 'ended'; run: number }
  /** The actual playback position of a video. */
  | { type: 'position'; run: number; ms: number }

const DEFAULT_LENGTH_MS = 6000
const MIN_LENGTH_MS = 500
/** Smaller corrections are hardly visible in the progress bar and not worth a re-render. */
const MIN_CORRECTION_MS = 300

export const startClock = (
  storyCounts: readonly number[],
  authorIndex: number,
  storyIndex = 0,
): StoryClock => ({
  storyCounts,
  authorIndex: Math.max(0, Math.min(authorIndex, storyCounts.length - 1)),
  storyIndex,
  run: 1,
  media: 'loading',
  hasLoaded: false,
  lengthMs: DEFAULT_LENGTH_MS,
  elapsedMs: 0,
  pauseReasons: [],
  isOver: storyCounts.length === 0,
})

export const elapsedAt = ({ elapsedMs, runningSince }: StoryClock, now: number): number =>
  runningSince === undefined ? elapsedMs : elapsedMs + now - runningSince

/** Starts a story from its beginning, as a new `run`. Ends a pause set with the pause button. */
const startStory = (clock: StoryClock, authorIndex: number, storyIndex: number): StoryClock => ({
  ...clock,
  authorIndex,
  storyIndex,
  run: clock.run + 1,
  media: 'loading',
  hasLoaded: false,
  lengthMs: DEFAULT_LENGTH_MS,
  elapsedMs: 0,
  runningSince: undefined,
  pauseReasons: clock.pauseReasons.filter((reason) => reason !== 'button'),
})

const moveToAuthor = (clock: StoryClock, authorIndex: number): StoryClock =>
  authorIndex < clock.storyCounts.length
    ? startStory(clock, Math.max(0, authorIndex), 0)
    : { ...clock, isOver: true, runningSince: undefined }

function setPause(clock: StoryClock, reason: PauseReason, isPaused: boolean): StoryClock {
  if (clock.pauseReasons.includes(reason) === isPaused) return clock
  const isFingerLifted = reason === 'finger' && !isPaused
  const others = clock.pauseReasons.filter(
    (current) => current !== reason && !(isFingerLifted && current === 'button'),
  )
  return { ...clock, pauseReasons: isPaused ? [...others, reason] : others }
}

function applyAction(clock: StoryClock, action: ClockAction, now: number): StoryClock {
  const { authorIndex, storyIndex, storyCounts } = clock
  // Ignore a late event of the previous story.
  if ('run' in action && action.run !== clock.run) return clock
  switch (action.type) {
    case 'next':
    case 'ended':
      return storyIndex + 1 < (storyCounts[authorIndex] ?? 0)
        ? startStory(clock, authorIndex, storyIndex + 1)
        : moveToAuthor(clock, authorIndex + 1)
    case 'previous':
      return storyIndex > 0
        ? startStory(clock, authorIndex, storyIndex - 1)
        : moveToAuthor(clock, authorIndex - 1)
    case 'nextAuthor':
      return moveToAuthor(clock, authorIndex + 1)
    case 'previousAuthor':
      return authorIndex > 0
        ? moveToAuthor(clock, authorIndex - 1)
        : startStory(clock, authorIndex, Math.max(0, storyIndex - 1))
    case 'hold':
      return setPause(clock, action.reason, action.isPaused)
    case 'loaded': {
      const { lengthMs = DEFAULT_LENGTH_MS, isBroken = false } = action
      const hasLoaded = clock.hasLoaded || !isBroken
      return { ...clock, media: 'ready', hasLoaded, lengthMs: Math.max(MIN_LENGTH_MS, lengthMs) }
    }
    case 'waiting':
      // Buffering before the story has loaded is part of loading.
      if (clock.media === 'loading') return clock
      return clock.media === (action.isBuffering ? 'waiting' : 'ready')
        ? clock
        : { ...clock, media: action.isBuffering ? 'waiting' : 'ready' }
    case 'position': {
      const hasDrifted = Math.abs(elapsedAt(clock, now) - action.ms) > MIN_CORRECTION_MS
      return hasDrifted
        ? { ...clock, elapsedMs: action.ms, runningSince: clock.runningSince && now }
        : clock
    }
  }
}

/** Applies a step. The clock runs while the story is loaded, not buffering and not paused. */
export function reduceStoryClock(clock: StoryClock, action: ClockAction, now: number): StoryClock {
  if (clock.isOver) return clock
  const next = applyAction(clock, action, now)
  const isRunning = next.media === 'ready' && !next.pauseReasons.length && !next.isOver
  if (isRunning === (next.runningSince !== undefined)) return next
  return isRunning
    ? { ...next, runningSince: now }
    : { ...next, elapsedMs: elapsedAt(next, now), runningSince: undefined }
}
