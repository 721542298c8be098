import { ask } from '../dialogs/questions'
import { PlatformError } from '../phone/error'
import { CropScreen } from './CropScreen'
import type { CropPhoto } from './cropper.types'
import type { PickedMedia } from './mediaPicker.types'
import { pictureSize } from './pictures'

export type { CropOptions } from './cropper.types'

export const cropPhoto: CropPhoto = async (address, options) => {
  const photo = await pictureSize(address)
  if (!photo) throw new PlatformError('failed', 'The photo could not be opened.')
  return ask<PickedMedia>((answer) => (
    <CropScreen address={address} photo={photo} options={options} onAnswer={answer} />
  ))
}
