import { useEffect } from 'react'
import { deleteFile } from '@/Platform/files/files'
import { compressMediaForUpload } from '@/Services/Uploads/compressMediaForUpload'
import type { DraftMediaItem, PostDraft } from './draft'
import { changeDraft, keepPhotoFile, readDraft } from './drafts'

const inProgress = new Set<string>()

/** The first photo that has no reduced copy yet. Until it has one, Android may delete its file. */
const nextToCopy = ({ photos }: PostDraft): DraftMediaItem | undefined =>
  photos.find(({ small }) => !small)

export const hasAllPhotoCopies = (draft: PostDraft): boolean => !nextToCopy(draft)

/**
 * Makes the reduced copies one at a time, since ten large photos at once need more memory than a
 * cheap phone has. Continues after the composer is closed.
 */
async function copyPhotos(name: string): Promise<void> {
  if (inProgress.has(name)) return
  inProgress.add(name)
  try {
    for (let next = nextToCopy(readDraft(name)); next; next = nextToCopy(readDraft(name))) {
      await copyPhoto(name, next)
    }
  } finally {
    inProgress.delete(name)
  }
}

async function copyPhoto(name: string, photo: DraftMediaItem): Promise<void> {
  const { address } = await compressMediaForUpload(photo)
  const { small } = await keepPhotoFile({ ...photo, small: address })
  // Find the photo again: meanwhile it may have got a caption or been removed.
  const position = readDraft(name).photos.findIndex(
    (item) => item.address === photo.address && !item.small,
  )
  if (position >= 0) {
    changeDraft(name, ({ photos }) => ({
      photos: photos.map((item, index) => (index === position ? { ...item, small } : item)),
    }))
  } else if (small && small !== photo.address) {
    await deleteFile(small)
  }
}

export function useReducedCopies(name: string, draft: PostDraft): void {
  const next = nextToCopy(draft)
  useEffect(() => {
    if (next) void copyPhotos(name)
  }, [next, name])
}
