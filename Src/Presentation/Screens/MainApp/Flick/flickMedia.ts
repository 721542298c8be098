import type { UploadMediaItem } from '@/Services/Uploads/uploadTask.types'

/** The photos of a Flick as its upload expects them. */
export const flickMedia = (back: string, front: string): UploadMediaItem[] => [
  { address: back, kind: 'photo', mimeType: 'image/jpeg', name: 'back.jpg', isHandedOver: true },
  { address: front, kind: 'photo', mimeType: 'image/jpeg', name: 'front.jpg', isHandedOver: true },
]
