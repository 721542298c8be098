import { showAlert } from '@/Platform/dialogs/alert'
import { PlatformError } from '@/Platform/phone/error'
import { type CropOptions, cropPhoto } from '@/Platform/photos/cropper'
import { type PickedMedia, pickMedia } from '@/Platform/photos/mediaPicker'
import { translator } from '@/Presentation/Translations/translator'
import { waitUntilAppUnlocked } from '@/Services/AppLock/appLock'

/** Lets the person pick and crop a photo. Null if they cancel or it fails. */
export async function pickPicture(crop: CropOptions): Promise<PickedMedia | null> {
  try {
    const picked = await pickMedia({ kinds: 'photos' })
    await waitUntilAppUnlocked()
    return picked?.[0] ? await cropPhoto(picked[0].address, crop) : null
  } catch (error) {
    console.warn('Picking a photo failed:', error)
    if (error instanceof PlatformError) {
      void showAlert(translator.getT('authOnboardingStack')('profileSetup.photoFailed'))
    }
    return null
  }
}
