import { useEffect } from 'react'
import { deleteFile } from '@/Platform/files/files'
import { compressMediaForUpload } from '@/Services/Uploads/compressMediaForUpload'
import type { DraftMediaItem, PostDraft } from './draft'
import { changeDraft, keptForDraft, readDraft } from './drafts'

const underWay = new Set<string>()

/** The first photo that has no reduced copy yet. Until it has one, Android may delete its file. */
const withoutCopy = ({ photos }: PostDraft): DraftMediaItem | undefined =>
  photos.find(({ small }) => !small)

export const isSafe = (draft: PostDraft): boolean => !withoutCopy(draft)

/**
 * Makes the reduced copies one at a time, since ten large photos at once need more memory than a
 * cheap phone has. Continues after the composer is closed.
 */
async function copyPhotos(name: string): Promise<void> {
  if (underWay.has(name)) return
  underWay.add(name)
  try {
    for (let next = withoutCopy(readDraft(name)); next; next = withoutCopy(readDraft(name))) {
      await copy(name, next)
    }
  } finally {
    underWay.delete(name)
  }
}

async function copy(name: string, photo: DraftMediaItem): Promise<void> {
  const { address } = await compressMediaForUpload(photo)
  const { small } = await keptForDraft({ ...photo, small: address })
  // Find the photo again: meanwhile it may have got a caption or been removed.
  const place = readDraft(name).photos.findIndex(
    (one) => one.address === photo.address && !one.small,
  )
  if (place >= 0) {
    changeDraft(name, ({ photos }) => ({
      photos: photos.map((one, index) => (index === place ? { ...one, small } : one)),
    }))
  } else if (small && small !== photo.address) {
    await deleteFile(small)
  }
}

export function useSmallCopies(name: string, draft: PostDraft): void {
  const next = withoutCopy(draft)
  useEffect(() => {
    if (next) void copyPhotos(name)
  }, [next, name])
}
