import { useEffect, useEffectEvent, useRef } from 'react'
import { useAppNavigation } from '@/Core/Navigation/routes'
import type { DraftPhoto } from '@/Services/Posts/draft'
import { choosePhotos, decoratePhoto, MOST_PHOTOS, shootPhoto } from './photoTools'
import type { Composer } from './useComposer'

/** What the composer does with photos. */
export function usePhotos({ draft, change, editing, params }: Composer) {
  const navigation = useAppNavigation()
  const { photos } = draft

  const add = (more: DraftPhoto[]) => {
    if (more.length) {
      change((now) => ({ photos: [...now.photos, ...more].slice(0, MOST_PHOTOS) }))
    }
  }
  /** A new choice takes the place of the former one; an edited post keeps what it has. */
  const choose = async () => {
    const room = editing ? MOST_PHOTOS - photos.length : MOST_PHOTOS
    const chosen = await choosePhotos(room)
    if (editing) add(chosen)
    else if (chosen.length) change({ photos: chosen })
  }
  const shoot = async () => add(await shootPhoto())
  const decorate = async (photo: DraftPhoto) => {
    const changed = await decoratePhoto(photo)
    if (!changed) return
    change((now) => ({ photos: now.photos.map((one) => (one === photo ? changed : one)) }))
  }

  const [first] = photos
  const edit = () => {
    // With several photos, their captions and changes have a screen of their own.
    if (photos.length > 1) navigation.navigate('CreatePostDetailsScreen', params)
    else if (first) void decorate(first)
  }
  const remove = (index: number) =>
    change((now) => ({ photos: now.photos.filter((_, position) => position !== index) }))

  const hasOpened = useRef(false)
  const openCamera = useEffectEvent(() => {
    if (hasOpened.current || !params?.launchCameraOnOpen || editing || photos.length) return
    hasOpened.current = true
    void shoot()
  })
  useEffect(() => openCamera(), [])

  return { choose, shoot, edit, remove }
}
