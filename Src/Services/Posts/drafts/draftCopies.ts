import { useEffect } from 'react'
import { deleteFile } from '@/Platform/files/files'
import { compressMediaForUpload } from '@/Services/Uploads/compressMediaForUpload'
import type { DraftMediaItem, PostDraft } from './draft'
import { changeDraft, keepPhotoFile, readDraft } from './drafts'

const inProgress = new Set<string>()

/** The first photo that has no reduced copy yet. Until it has one, Android may delete its file. */
const nextPhotoToCopy = ({ photos }: PostDraft): DraftMediaItem | undefined =>
  photos.find(({ small }) => !small)

export const hasAllPhotoCopies = (draft: PostDraft): boolean => !nextPhotoToCopy(draft)

/**
 * Makes the reduced copies one at a time, since ten large photos at once need more memory than a
 * cheap phone has. Continues after the composer is closed.
 */
async function makeSmallCopies(draftName: string): Promise<void> {
  if (inProgress.has(draftName)) return
  inProgress.add(draftName)
  try {
    for (
      let next = nextPhotoToCopy(readDraft(draftName));
      next;
      next = nextPhotoToCopy(readDraft(draftName))
    ) {
      await makeSmallCopy(draftName, next)
    }
  } finally {
    inProgress.delete(draftName)
  }
}

async function makeSmallCopy(draftName: string, photo: DraftMediaItem): Promise<void> {
  const { address } = await compressMediaForUpload(photo)
  const { small: smallFileUrl } = await keepPhotoFile({ ...photo, small: address })
  // Find the photo again: meanwhile it may have got a caption or been removed.
  const position = readDraft(draftName).photos.findIndex(
    (item) => item.address === photo.address && !item.small,
  )
  if (position >= 0) {
    changeDraft(draftName, ({ photos }) => ({
      photos: photos.map((item, index) =>
        index === position ? { ...item, small: smallFileUrl } : item,
      ),
    }))
  } else if (smallFileUrl && smallFileUrl !== photo.address) {
    await deleteFile(smallFileUrl)
  }
}

export function useMakePhotoCopies(draftName: string, draft: PostDraft): void {
  const next = nextPhotoToCopy(draft)
  useEffect(() => {
    if (next) void makeSmallCopies(draftName)
  }, [next, draftName])
}
