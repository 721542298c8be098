import { sessionNumber } from '@/Core/Session/sessionNumber'
import { showAlert } from '@/Platform/dialogs/alert'
import { translator } from '@/Presentation/Translations/translator'
import { uploadProfilePictures, waitingPictures } from '@/Services/ProfileSetup/profilePictures'
import { forgetKeptProfile, type ProfilePictures } from '@/Services/Users/keptProfile'

/** Uploads the profile pictures in the background. If that fails, asks whether to try again. */
export async function sendPictures(
  pictures: ProfilePictures,
  session = sessionNumber(),
): Promise<void> {
  const failed = await uploadProfilePictures(pictures, session)
  if (!failed.image && !failed.cover) return
  const t = translator.texts('authOnboardingStack')
  const what = failed.image && failed.cover ? 'both' : failed.image ? 'image' : 'cover'
  await showAlert(t('profileSetup.uploadFailed.title'), t(`profileSetup.uploadFailed.${what}`), [
    {
      text: t('profileSetup.uploadFailed.later'),
      style: 'cancel',
      onPress: forgetKeptProfile,
    },
    {
      text: t('profileSetup.uploadFailed.tryAgain'),
      onPress: () => void sendPictures(failed, session),
    },
  ])
}

/** Resumes uploads that were interrupted when the app closed, or that waited for a sign-in. */
export async function resumePictures(): Promise<void> {
  const session = sessionNumber()
  const { image, cover } = await waitingPictures()
  if (image || cover) await sendPictures({ image, cover }, session)
}
