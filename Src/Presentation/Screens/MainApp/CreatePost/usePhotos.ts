import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { DraftMediaItem } from '@/Services/Posts/drafts/draft'
import { readWholeDraft } from '@/Services/Posts/drafts/drafts'
import { pickForDraft } from '@/Services/Posts/drafts/lostPhotos'
import { choosePhotos, decoratePhoto, takeAndCropPhoto } from './photoTools'
import type { Composer } from './useComposer'

/** Adds, changes and removes the photos of a draft. */
export function usePhotos({ name: draftName, change }: Pick<Composer, 'name' | 'change'>) {
  const [isPicking, setPicking] = useState(false)

  /**
   * Puts picked photos into the draft. Posting is disabled until then, so that none is missing.
   * Without `keepsPrevious` they replace the draft's photos from the gallery.
   */
  const pick = async (choose: () => Promise<DraftMediaItem[]>, keepsPrevious = true) => {
    setPicking(true)
    const added = await pickForDraft(draftName, choose)
    setPicking(false)
    if (!added.length) return
    change(({ photos }) => {
      const remaining = keepsPrevious
        ? photos
        : photos.filter(({ isOnlyHere: isNotInGallery }) => isNotInGallery)
      return { photos: [...remaining, ...added], lostPhotos: undefined }
    })
  }
  /** Finds the photo by its address, as its object is replaced when the reduced copy is made. */
  const replace = (
    { address }: DraftMediaItem,
    update: (photo: DraftMediaItem) => DraftMediaItem[],
  ) =>
    change(({ photos }) => ({
      photos: photos.flatMap((item) => (item.address === address ? update(item) : item)),
    }))

  return {
    isPicking,
    /** Opens the gallery. The selection replaces the previous one, except for edited photos. */
    handleGalleryImagePicker: (max?: number) => pick(() => choosePhotos(max), false),
    add: () => pick(() => choosePhotos()),
    handleTakePhoto: () => pick(takeAndCropPhoto),
    openEditor: async (photo: DraftMediaItem) => {
      const changed = await decoratePhoto(photo)
      if (changed) replace(photo, () => [changed])
    },
    setCaption: (photo: DraftMediaItem, caption: string) =>
      replace(photo, (prev) => [{ ...prev, caption }]),
    remove: (photo: DraftMediaItem) => replace(photo, () => []),
  }
}

export type Photos = ReturnType<typeof usePhotos>

/** Opens the camera with the composer if the route asks for it and the draft has no photos. */
export function useCameraOnOpening(
  { name: draftName, params }: Composer,
  { handleTakePhoto }: Photos,
): void {
  const hasOpened = useRef(false)
  const open = useEffectEvent(() => {
    if (hasOpened.current || !params?.launchCameraOnOpen || draftName === undefined) return
    if (readWholeDraft(draftName).photos.length) return
    hasOpened.current = true
    void handleTakePhoto()
  })
  useEffect(() => open(), [])
}
