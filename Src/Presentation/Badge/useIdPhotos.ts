import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { showAlert } from '@/Platform/dialogs/alert'
import { deleteFile } from '@/Platform/files/files'
import { pickMedia } from '@/Platform/photos/mediaPicker'
import { resizePhoto } from '@/Platform/photos/resizePhoto'
import { useIsMounted } from '@/Presentation/Hooks/useIsMounted'
import { useTranslation } from '@/Presentation/Translations/translator'
import { dropIdPhotos, holdIdPhoto, type IdPhotos, type IdSide } from '@/Services/Users/idPhotos'

/** Large enough to read every line of a card. */
const LIMITS = { maxWidth: 1800, maxHeight: 1800, quality: 0.85 }

/** Photos of both sides of an ID. Their files are deleted by `clear` or when the screen closes. */
export function useIdPhotos() {
  const { t } = useTranslation()
  const [photos, setPhotos] = useState<IdPhotos>({})

  const clear = () => {
    void dropIdPhotos(photos)
    setPhotos({})
  }
  const isHere = useIsMounted()
  const sending = useRef<Promise<unknown>>(undefined)
  const leave = useEffectEvent(async () => {
    await Promise.allSettled([sending.current])
    await dropIdPhotos(photos)
  })
  useEffect(() => () => void leave(), [])

  return {
    photos,
    clear,
    /** Keeps the photo files until the promise `way` settles, even if the screen closes before. */
    keepFor<Answer>(way: Promise<Answer>): Promise<Answer> {
      sending.current = way
      return way
    },
    async pick(side: IdSide) {
      try {
        const [picked] = (await pickMedia({ kinds: 'photos' })) ?? []
        if (!picked) return
        const address = await resizePhoto(picked.address, LIMITS).finally(() =>
          deleteFile(picked.address),
        )
        const photo = { address, mimeType: 'image/jpeg' }
        holdIdPhoto(photo)
        if (!isHere()) return void dropIdPhotos({ [side]: photo })
        const former = photos[side]
        if (former) void dropIdPhotos({ [side]: former })
        setPhotos((latest) => ({ ...latest, [side]: photo }))
      } catch (error) {
        console.warn('A photo of an ID could not be read', error)
        void showAlert(t('badge.papers.notRead'))
      }
    },
  }
}
