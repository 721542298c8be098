import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { DraftPhoto } from '@/Services/Posts/draft'
import { choosePhotos, decoratePhoto, shootPhoto } from './photoTools'
import type { Composer } from './useComposer'

/** What the composer does with photos. */
export function usePhotos({ change }: Pick<Composer, 'change'>) {
  const [isPicking, setPicking] = useState(false)

  /** A post must not go out while its photos are still on their way into it. */
  const pick = async (work: () => Promise<DraftPhoto[]>, isAddition: boolean) => {
    setPicking(true)
    const more = await work()
    setPicking(false)
    if (!more.length) return
    change((now) => ({ photos: [...(isAddition ? now.photos : []), ...more] }))
  }
  const replace = (photo: DraftPhoto, by: DraftPhoto[]) =>
    change((now) => ({ photos: now.photos.flatMap((one) => (one === photo ? by : one)) }))

  return {
    isPicking,
    /** Takes the place of what was chosen before. */
    choose: (max?: number) => pick(() => choosePhotos(max), false),
    add: () => pick(() => choosePhotos(), true),
    shoot: () => pick(shootPhoto, true),
    decorate: async (photo: DraftPhoto) => {
      const changed = await decoratePhoto(photo)
      if (changed) replace(photo, [changed])
    },
    caption: (photo: DraftPhoto, caption: string) => replace(photo, [{ ...photo, caption }]),
    remove: (photo: DraftPhoto) => replace(photo, []),
  }
}

export type Photos = ReturnType<typeof usePhotos>

/** Some ways into the composer begin with the camera. */
export function useCameraOnOpening({ draft, params }: Composer, { shoot }: Photos): void {
  const hasOpened = useRef(false)
  const open = useEffectEvent(() => {
    if (hasOpened.current || !params?.launchCameraOnOpen || draft.photos.length) return
    hasOpened.current = true
    void shoot()
  })
  useEffect(() => open(), [])
}
