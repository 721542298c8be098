import type { PickedMedia } from './mediaPicker.types'

/** The cropped photo is exactly `width` by `height`. Without them the user chooses its shape. */
export interface CropOptions {
  title?: string
  width?: number
  height?: number
  round?: boolean
}

/** `null`: closed without a crop. */
export type CropPhoto = (url: string, crop: CropOptions) => Promise<PickedMedia | null>
