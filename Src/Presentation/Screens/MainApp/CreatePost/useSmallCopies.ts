import { useEffect } from 'react'
import type { DraftMediaItem, PostDraft } from '@/Services/Posts/draft'
import { keptForDraft } from '@/Services/Posts/drafts'
import { compressMediaForUpload } from '@/Services/Uploads/compressMediaForUpload'

type Change = (change: (draft: PostDraft) => Partial<PostDraft>) => void

/**
 * Makes the copies that the composer shows and sends, one after the other: ten photos of a good
 * camera at once are more than a cheap phone can hold.
 */
export function useSmallCopies(photos: DraftMediaItem[], change: Change): void {
  const next = photos.find(({ small }) => !small)
  useEffect(() => {
    if (!next) return
    let isOver = false
    const makeCopy = async () => {
      const { address: small } = await compressMediaForUpload(next)
      const kept = await keptForDraft({ ...next, small })
      if (isOver) return
      change((draft) => ({
        photos: draft.photos.map((photo) => (photo === next ? kept : photo)),
      }))
    }
    void makeCopy()
    return () => {
      isOver = true
    }
  }, [next, change])
}
