import type { Drawing } from '../drawing'

export type Film = {
  width: number
  height: number
  seconds: number
  /** How much the encoder may leave out, where it is more than usual: rain costs most. */
  loss?: number
  /** The name of the tune that plays quietly under it. */
  tune: string
  /** What stands still, and the part of it that the film shows. */
  stage: Drawing
  view: readonly [x: number, y: number, width: number, height: number]
  /** Adds what moves, as it is at this time, in the measures of the stage. */
  act: (d: Drawing, time: number) => void
}

/** From 0 to 1 between two times, slow at both ends. */
export const ease = (time: number, from: number, to: number): number => {
  const share = Math.min(1, Math.max(0, (time - from) / (to - from)))
  return share * share * (3 - 2 * share)
}

export const between = (from: number, to: number, share: number): number =>
  from + (to - from) * share

/** Something that comes up once and goes again, with a small bounce at the start. */
export const pop = (time: number, from: number, to: number): number => {
  const start = (time - from) / 0.35
  if (start <= 0 || time >= to) return 0
  const bounce = start >= 1 ? 1 : 1 - Math.cos(start * Math.PI * 1.5) * (1 - start)
  return Math.min(bounce, (to - time) / 0.2)
}
