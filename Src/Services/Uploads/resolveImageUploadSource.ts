import { fileNameFromUrl } from '@/Platform/files/fileName'
import type { FilePart } from '@/Platform/files/files.types'
import type { PickedMedia } from '@/Platform/photos/mediaPicker.types'
import { mediaTypeOf } from './mediaFile'

type Picture = Pick<PickedMedia, 'address'> & { mimeType?: string | null; name?: string | null }

/** A picked photo as a file for a form, named `fallbackName` if its own name has no extension. */
export function resolveImageUploadSource(
  { address, mimeType, name }: Picture,
  fallbackName: string,
): FilePart {
  const fileName = name || fileNameFromUrl(address)
  return {
    uri: address,
    type: mediaTypeOf({ kind: 'photo', address, mimeType: mimeType ?? '', name: fileName }),
    name: fileName.includes('.') ? fileName : fallbackName,
  }
}
