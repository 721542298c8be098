import type { Box } from './cropFrame'
import type { PickedMedia } from './mediaPicker.types'
import type { Size } from './photoSize'

/** A part, in shares of the photo's sides, as a JPEG of exactly this size or of its own. */
export type CutPhoto = (address: string, part: Box, size?: Size) => Promise<PickedMedia>
