import type { Size } from './photoSize'
import type { StickerPlacement } from './stickerPlace'

interface PlacedSticker {
  url: string
  placement: StickerPlacement
}

/** `shownSize`: the size in which the photo was shown when the stickers were placed. */
export type DrawStickers = (
  url: string,
  stickers: PlacedSticker[],
  shownSize: Size,
) => Promise<string>
