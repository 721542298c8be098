import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { showAlert } from '@/Platform/dialogs/alert'
import { deleteFile } from '@/Platform/files/files'
import { pickMedia } from '@/Platform/photos/mediaPicker'
import { resizePhoto } from '@/Platform/photos/resizePhoto'
import { useIsMounted } from '@/Presentation/Hooks/useIsMounted'
import { useTranslation } from '@/Presentation/Translations/translator'
import {
  deleteIdPhotoOnSignOut,
  deleteIdPhotos,
  type IdPhotos,
  type IdSide,
} from '@/Services/Users/idPhotos'

/** Large enough to read every line of a card. */
const LIMITS = { maxWidth: 1800, maxHeight: 1800, quality: 0.85 }

/** Photos of both sides of an ID. `clearPhotos`, or closing the screen, deletes their files. */
export function useIdPhotos() {
  const { t } = useTranslation()
  const [photos, setPhotos] = useState<IdPhotos>({})

  const clearPhotos = () => {
    void deleteIdPhotos(photos)
    setPhotos({})
  }
  const isMounted = useIsMounted()
  const upload = useRef<Promise<unknown>>(undefined)
  const cleanUp = useEffectEvent(async () => {
    await Promise.allSettled([upload.current])
    await deleteIdPhotos(photos)
  })
  useEffect(() => () => void cleanUp(), [])

  return {
    photos,
    clearPhotos,
    /** Keeps the photo files until the upload has ended, even if the screen closes before. */
    keepPhotosDuring<Result>(newUpload: Promise<Result>): Promise<Result> {
      upload.current = newUpload
      return newUpload
    },
    async pick(side: IdSide) {
      try {
        const [picked] = (await pickMedia({ kinds: 'photos' })) ?? []
        if (!picked) return
        const address = await resizePhoto(picked.address, LIMITS).finally(() =>
          deleteFile(picked.address),
        )
        const photo = { address, mimeType: 'image/jpeg' }
        deleteIdPhotoOnSignOut(photo)
        if (!isMounted()) return void deleteIdPhotos({ [side]: photo })
        const previous = photos[side]
        if (previous) void deleteIdPhotos({ [side]: previous })
        setPhotos((current) => ({ ...current, [side]: photo }))
      } catch (error) {
        console.warn('A photo of an ID could not be read', error)
        void showAlert(t('badge.papers.notRead'))
      }
    },
  }
}
