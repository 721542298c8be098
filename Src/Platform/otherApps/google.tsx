import {
  GoogleSignin,
  isErrorWithCode,
  statusCodes,
} from '@react-native-google-signin/google-signin'
import { PlatformError } from '../phone/error'
import { oneAtATime } from '../phone/oneAtATime'
import type { SignInWithGoogle } from './google.types'

export type { GoogleAccount } from './google.types'

export const signInWithGoogle: SignInWithGoogle = oneAtATime(async () => {
  const webClientId = process.env.EXPO_PUBLIC_GOOGLE_CLIENT_ID
  if (!webClientId) throw new PlatformError('missing', 'Google sign-in is not set up in this app.')
  try {
    GoogleSignin.configure({ webClientId })
    await GoogleSignin.hasPlayServices({ showPlayServicesUpdateDialog: true })
    // Otherwise Google signs in with the last account without asking.
    await GoogleSignin.signOut()
    const { data } = await GoogleSignin.signIn()
    if (!data) return null
    const idToken = data.idToken ?? (await GoogleSignin.getTokens()).idToken
    if (!idToken) throw new PlatformError('failed', 'Failed to get Google credentials')
    const { id, email, name, photo } = data.user
    return { id, email, name, photo, idToken }
  } catch (cause) {
    if (cause instanceof PlatformError) throw cause
    if (isErrorWithCode(cause)) {
      if (cause.code === statusCodes.SIGN_IN_CANCELLED) return null
      if (cause.code === statusCodes.PLAY_SERVICES_NOT_AVAILABLE) {
        throw new PlatformError('missing', 'This phone has no Google Play services.', { cause })
      }
    }
    throw new PlatformError('failed', 'Google sign-in failed', { cause })
  }
})
