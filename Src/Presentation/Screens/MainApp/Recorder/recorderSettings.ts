/** The values of each setting. Pressing its button cycles through them. */
const SETTING_VALUES = {
  /** Seconds before a recording begins. */
  countdown: [0, 3, 5, 10],
  speed: [0.5, 1, 2],
  flash: [false, true],
  fps: [30, 60],
} as const

export type RecorderSettings = {
  [name in keyof typeof SETTING_VALUES]: (typeof SETTING_VALUES)[name][number]
}

export const DEFAULT_SETTINGS: RecorderSettings = { countdown: 0, speed: 1, flash: false, fps: 60 }

export function cycleSetting(
  settings: RecorderSettings,
  name: keyof RecorderSettings,
): RecorderSettings {
  const values: readonly unknown[] = SETTING_VALUES[name]
  return { ...settings, [name]: values[(values.indexOf(settings[name]) + 1) % values.length] }
}

/** The maximum lengths of a recording to choose from, in seconds. */
export const LENGTHS = [15, 30, 60, 90, 120, 180] as const

export const MAX_BYTES = 1024 ** 3
export const MAX_SEC = 900
