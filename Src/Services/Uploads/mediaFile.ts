import { fileInfo } from '@/Platform/files/files'
import { UploadError } from './uploadProblem'
import type { MediaUploadSource } from './uploadSession'
import type { UploadMediaItem } from './uploadTask.types'

const MIME_TYPES: Record<string, string> = {
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  png: 'image/png',
  gif: 'image/gif',
  webp: 'image/webp',
  avif: 'image/avif',
  heic: 'image/heic',
  heif: 'image/heif',
  mp4: 'video/mp4',
  m4v: 'video/mp4',
  mkv: 'video/mp4',
  avi: 'video/mp4',
  '3gp': 'video/mp4',
  mov: 'video/quicktime',
  webm: 'video/webm',
}

const extensionOf = (text = '') =>
  /\.(\w+)$/.exec(text.split(/[?#]/, 1)[0] ?? '')?.[1]?.toLowerCase() ?? ''

const normalizeType = (type = '') => type.split(';', 1)[0]?.trim().toLowerCase() ?? ''

/** The given MIME type if it fits `kind`, else that of the file extension, else a default. */
export function mediaTypeOf({ kind, mimeType, name, address }: UploadMediaItem): string {
  const isVideo = kind === 'video'
  const typePrefix = isVideo ? 'video/' : 'image/'
  const candidates = [
    normalizeType(mimeType),
    MIME_TYPES[extensionOf(name)],
    MIME_TYPES[extensionOf(address)],
  ]
  const type = candidates.find((candidate) => candidate?.startsWith(typePrefix))
  if (!type) return isVideo ? 'video/mp4' : 'image/jpeg'
  // Label other video types as MP4: players know few types, and the server detects the real one.
  const isKnown = !isVideo || Object.values(MIME_TYPES).includes(type)
  return isKnown ? type : 'video/mp4'
}

/** The file name with an extension that fits `type`: an edited photo may still have the old one. */
export function guessUploadFileName(media: UploadMediaItem, type = mediaTypeOf(media)): string {
  const fileName =
    media.name?.trim() || media.address.split(/[?#]/, 1)[0]?.split('/').pop() || media.kind
  if (MIME_TYPES[extensionOf(fileName)] === type) return fileName
  const extension =
    Object.keys(MIME_TYPES).find((candidate) => MIME_TYPES[candidate] === type) ?? 'jpg'
  return `${fileName.replace(/\.\w+$/, '')}.${extension}`
}

/** The file to upload, with its type and size. Throws if it is missing or empty. */
export async function toUploadSource(media: UploadMediaItem): Promise<MediaUploadSource> {
  const info = await fileInfo(media.address)
  if (!info?.size) throw new UploadError('fileGone')
  const mimeType = mediaTypeOf({ ...media, mimeType: media.mimeType ?? info.mimeType })
  return {
    address: media.address,
    name: guessUploadFileName({ ...media, name: media.name ?? info.name }, mimeType),
    mimeType,
    size: info.size,
  }
}
