import type { AppNavigation } from '@/Core/Navigation/routes'
import { extractApiErrorMessage, isFinalRefusal } from '@/Core/Network'
import { updateAuth } from '@/Core/Store/authSlice'
import { Store } from '@/Core/Store/store'
import { translator } from '@/Presentation/Translations/translator'
import { completeProfile, enterWithStoredProfile } from '@/Services/ProfileSetup/completeProfile'
import { removeUnsentProfile } from '@/Services/Users/keptProfile'
import { enterAsNewcomer } from '../components/enterAsNewcomer'
import { type Account, type ProfileForm, profileToSend } from './profileForm'
import { sendPictures } from './sendPictures'

/** Sends a valid form, then opens the app, the approval by another device, or the login. */
export async function handleProfileSetupNext(
  navigation: AppNavigation,
  form: ProfileForm,
  account: Account,
): Promise<void> {
  const t = translator.getT('authOnboardingStack')
  const { isIdentifiedByPhone, password } = account
  const profile = profileToSend(form, account, Store.getState().user.user?.email)
  // Fills the form again if the person returns to it before the app is closed.
  Store.dispatch(updateAuth({ ...profile, fullName: profile.name, country: 'BD', password }))

  const pictures = { image: form.image, cover: form.cover }
  const enterApp = () => {
    removeUnsentProfile()
    enterAsNewcomer()
    void sendPictures(pictures)
  }
  try {
    const response = await completeProfile({
      profile,
      password,
      signInBy: isIdentifiedByPhone ? 'phone' : 'email',
      pictures,
    })
    if (response.kind === 'complete') {
      enterApp()
    } else if (response.kind === 'challenge') {
      navigation.navigate('DeviceApprovalWaitScreen', {
        pendingApproval: response.challenge,
        retryRequest: response.request,
        profileSetupParams: {
          password,
          email: isIdentifiedByPhone ? '' : profile.email,
          phone: profile.phone,
          fullName: profile.name,
        },
      })
    } else {
      const message = t('profileSetup.signInToGoOn')
      const identifier = isIdentifiedByPhone ? profile.phone : profile.email
      navigation.reset({
        index: 0,
        routes: [{ name: 'LoginScreen', params: { identifier, message } }],
      })
    }
  } catch (failure) {
    // If the response was lost, the server may have the profile all the same.
    if (!isFinalRefusal(failure) && (await enterWithStoredProfile(pictures).catch(() => false))) {
      return enterApp()
    }
    throw new Error(extractApiErrorMessage(failure, t('profileSetup.failed')))
  }
}
