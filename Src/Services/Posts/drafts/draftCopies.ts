import { useEffect } from 'react'
import { deleteFile } from '@/Platform/files/files'
import { compressMediaForUpload } from '@/Services/Uploads/compressMediaForUpload'
import type { DraftMediaItem, PostDraft } from './draft'
import { changeDraft, keptForDraft, readDraft } from './drafts'

const underWay = new Set<string>()

/** The one whose copy comes next: nothing else of the draft is safe when the app is closed. */
const withoutCopy = ({ photos }: PostDraft): DraftMediaItem | undefined =>
  photos.find(({ small }) => !small)

export const isSafe = (draft: PostDraft): boolean => !withoutCopy(draft)

/**
 * Makes the copies that the composer shows and sends, one after the other: ten photos of a good
 * camera at once are more than a cheap phone can hold. It goes on when the composer is left.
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
  // It may have got a caption meanwhile, or have been taken out.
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
