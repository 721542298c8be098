import { sessionNumber } from '@/Core/Session/sessionNumber'
import { showAlert } from '@/Platform/dialogs/alert'
import { translator } from '@/Presentation/Translations/translator'
import { loadPendingPictures, uploadProfilePictures } from '@/Services/ProfileSetup/profilePictures'
import { type ProfilePictures, removeUnsentProfile } from '@/Services/Users/keptProfile'

/** Uploads the profile pictures in the background. If that fails, asks whether to try again. */
export async function sendPictures(
  pictures: ProfilePictures,
  session = sessionNumber(),
): Promise<void> {
  const failedPictures = await uploadProfilePictures(pictures, session)
  if (!failedPictures.image && !failedPictures.cover) return
  const t = translator.getT('authOnboardingStack')
  const failedKind =
    failedPictures.image && failedPictures.cover ? 'both' : failedPictures.image ? 'image' : 'cover'
  await showAlert(
    t('profileSetup.uploadFailed.title'),
    t(`profileSetup.uploadFailed.${failedKind}`),
    [
      {
        text: t('profileSetup.uploadFailed.later'),
        style: 'cancel',
        onPress: removeUnsentProfile,
      },
      {
        text: t('profileSetup.uploadFailed.tryAgain'),
        onPress: () => void sendPictures(failedPictures, session),
      },
    ],
  )
}

/** Resumes uploads that were interrupted when the app closed, or that waited for a sign-in. */
export async function resumeUploads(): Promise<void> {
  const session = sessionNumber()
  const { image, cover } = await loadPendingPictures()
  if (image || cover) await sendPictures({ image, cover }, session)
}
