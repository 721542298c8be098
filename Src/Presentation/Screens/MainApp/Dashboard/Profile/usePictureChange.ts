import { useState } from 'react'
import { extractApiErrorMessage } from '@/Core/Network'
import { showAlert } from '@/Platform/dialogs/alert'
import { pickProfileMedia } from '@/Presentation/Profile/pickProfileMedia'
import { translator } from '@/Presentation/Translations/translator'
import { sendPicture } from '@/Services/Profiles/sendPicture'
import type { OwnProfile } from './useOwnProfile'

/** Gives the profile a new face: it shows at once, and goes again when it does not arrive. */
export function usePictureChange(own: OwnProfile) {
  const { owner, preview, takeOver, restore } = own
  const [isSending, setSending] = useState(false)
  const change = async () => {
    if (isSending) return
    const media = await pickProfileMedia(owner.isPage)
    if (!media) return
    setSending(true)
    if (media.kind === 'photo') preview({ image: media.address })
    try {
      takeOver(await sendPicture(owner, media))
    } catch (error) {
      restore()
      const title = translator.texts()('editProfile.pictureNotSent')
      void showAlert(title, extractApiErrorMessage(error))
    } finally {
      setSending(false)
    }
  }
  return { isSending, change }
}
