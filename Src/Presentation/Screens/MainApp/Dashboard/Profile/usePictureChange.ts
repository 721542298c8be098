import { useEffect, useRef, useState } from 'react'
import { extractApiErrorMessage } from '@/Core/Network'
import { dialogsUntilSignOut } from '@/Core/Session/dialogsUntilSignOut'
import { pickProfileMedia } from '@/Presentation/Profile/pickProfileMedia'
import type { OwnRecord } from '@/Presentation/Profile/useOwnRecord'
import { useTranslation } from '@/Presentation/Translations/translator'
import { sendPicture } from '@/Services/Profiles/sendPicture'

/** How long the server may still process an uploaded video after it has confirmed the upload. */
const VIDEO_READY_MS = 2500

/**
 * Changes the profile picture. A photo is shown at once, and reverted if its upload fails.
 * `recordImage`: the picture in the profile's record.
 */
export function usePictureChange(ownRecord: OwnRecord, recordImage: string | undefined) {
  const { owner, record, applyResponse, reloadRecord } = ownRecord
  const { t } = useTranslation()
  const [isSending, setSending] = useState(false)
  /**
   * Shown while it is uploaded, and then while the record still has the `replacedImage`: a reload may
   * return an old record.
   */
  const [newPicture, setNewPicture] = useState<{
    address: string
    replacedImage: string | undefined
  }>()
  const refetchTimer = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(refetchTimer.current), [])

  const changePicture = async () => {
    if (isSending) return
    const { showAlert } = dialogsUntilSignOut()
    const pickErrorKey = owner.isPage ? 'editProfile.pagePhotoNotSent' : 'editProfile.mediaNotSent'
    const media = await pickProfileMedia(owner.isPage, t(pickErrorKey))
    if (!media) return
    const isVideo = media.kind === 'video'
    setSending(true)
    setNewPicture(isVideo ? undefined : { address: media.address, replacedImage: recordImage })
    try {
      const updatedRecord = await sendPicture(owner, media)
      if (isVideo && !updatedRecord.image) throw new Error(t('editProfile.noPreview'))
      applyResponse(updatedRecord)
      clearTimeout(refetchTimer.current)
      refetchTimer.current = setTimeout(
        () => void record.invalidate(),
        isVideo ? VIDEO_READY_MS : 0,
      )
    } catch (error) {
      setNewPicture(undefined)
      reloadRecord()
      const personErrorKey = isVideo ? 'editProfile.videoNotSent' : 'editProfile.photoNotSent'
      const fallback = t(owner.isPage ? 'editProfile.pagePhotoNotSent' : personErrorKey)
      void showAlert(t('settingsScreen.alerts.errorTitle'), extractApiErrorMessage(error, fallback))
    } finally {
      setSending(false)
    }
  }
  const isNewer = isSending || newPicture?.replacedImage === recordImage
  const shownImage = newPicture && isNewer ? newPicture.address : recordImage
  return { isSending, change: changePicture, image: shownImage }
}
