import { showUntilAnswered } from '../dialogs/questions'
import { PlatformError } from '../phone/error'
import { CropScreen } from './CropScreen'
import type { CropPhoto } from './cropper.types'
import type { PickedMedia } from './mediaPicker.types'
import { pictureSize } from './pictures'

export type { CropOptions } from './cropper.types'

export const cropPhoto: CropPhoto = async (url, options) => {
  const photo = await pictureSize(url)
  if (!photo) throw new PlatformError('failed', 'The photo could not be opened.')
  return showUntilAnswered<PickedMedia>((answer) => (
    <CropScreen url={url} photo={photo} options={options} onAnswer={answer} />
  ))
}
