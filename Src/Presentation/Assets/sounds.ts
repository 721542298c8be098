/** A sound packaged with the app: what the sound player takes as its source. */
export type PackagedSound = number

export const SOUND_BOX_UP: PackagedSound = require('./music/box_up.wav')
export const SOUND_BOX_DOWN: PackagedSound = require('./music/box_down.wav')
export const SOUND_ICON_FOCUS: PackagedSound = require('./music/icon_focus.wav')
export const SOUND_ICON_CHOOSE: PackagedSound = require('./music/icon_choose.wav')
export const SOUND_SHORT_PRESS_LIKE: PackagedSound = require('./music/short_press_like.wav')
