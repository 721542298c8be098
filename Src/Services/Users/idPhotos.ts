import { onSignOut } from '@/Core/Session/sessionTasks'
import { deleteFile } from '@/Platform/files/files'

export const ID_SIDES = ['front', 'back'] as const
export type IdSide = (typeof ID_SIDES)[number]

export interface IdPhoto {
  address: string
  mimeType: string
}

export type IdPhotos = { [Side in IdSide]?: IdPhoto }

/** Cached copies of the person's ID photos. Deleted once no screen needs them, or on sign-out. */
const copies = new Set<string>()

export function deleteIdPhotoOnSignOut({ address }: IdPhoto): void {
  copies.add(address)
}

export async function deleteIdPhotos(photos: IdPhotos): Promise<void> {
  for (const photo of Object.values(photos)) {
    copies.delete(photo.address)
    await deleteFile(photo.address)
  }
}

onSignOut('clear', async () => {
  const remaining = [...copies]
  copies.clear()
  await Promise.all(remaining.map(deleteFile))
})
