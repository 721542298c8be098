/** A sound packaged with the app: what the sound player takes as its source. */
export type PackagedSound = number

export const SOUND_BOX_UP: PackagedSound = require('./music/box_up.mp3')
export const SOUND_BOX_DOWN: PackagedSound = require('./music/box_down.mp3')
export const SOUND_ICON_FOCUS: PackagedSound = require('./music/icon_focus.mp3')
export const SOUND_ICON_CHOOSE: PackagedSound = require('./music/icon_choose.mp3')
export const SOUND_SHORT_PRESS_LIKE: PackagedSound = require('./music/short_press_like.mp3')
