/** The values of each setting. Pressing its button cycles through them. */
const ROUNDS = {
  /** Seconds before a recording begins. */
  countdown: [0, 3, 5, 10],
  speed: [0.5, 1, 2],
  flash: [false, true],
  fps: [30, 60],
} as const

export type Choices = { [name in keyof typeof ROUNDS]: (typeof ROUNDS)[name][number] }

export const FIRST_CHOICES: Choices = { countdown: 0, speed: 1, flash: false, fps: 60 }

export function turned(choices: Choices, name: keyof Choices): Choices {
  const round: readonly unknown[] = ROUNDS[name]
  return { ...choices, [name]: round[(round.indexOf(choices[name]) + 1) % round.length] }
}

/** The maximum lengths of a recording to choose from, in seconds. */
export const LENGTHS = [15, 30, 60, 90, 120, 180] as const

export const MOST_BYTES = 1024 ** 3
export const MOST_SEC = 900
