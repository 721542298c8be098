import type { Box } from './cropFrame'
import type { PickedMedia } from './mediaPicker.types'
import type { Size } from './photoSize'

/**
 * Saves a part of a photo as a JPEG. `part`: in fractions of the photo's sides. `size`: the exact
 * size of the result.
 */
export type CutPhoto = (url: string, part: Box, size?: Size) => Promise<PickedMedia>
