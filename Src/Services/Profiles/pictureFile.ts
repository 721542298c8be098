import type { FilePart } from '@/Platform/files/files.types'
import type { PickedMedia } from '@/Platform/photos/mediaPicker.types'

/** A photo of the person's choice as the part of a form. */
export const pictureFile = (
  { address, mimeType, name }: Pick<PickedMedia, 'address' | 'mimeType' | 'name'>,
  otherwise: string,
): FilePart => ({
  uri: address,
  type: mimeType || 'image/jpeg',
  name: name || otherwise,
})
