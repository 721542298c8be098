import type { Size } from './photoSize'
import type { StickerPlace } from './stickerPlace'

interface PlacedSticker {
  address: string
  place: StickerPlace
}

/** `shown`: the size in which the photo was shown when the stickers were placed. */
export type DrawStickers = (
  address: string,
  stickers: PlacedSticker[],
  shown: Size,
) => Promise<string>
