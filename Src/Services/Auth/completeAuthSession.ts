import { takeGuestRoute } from '@/Core/Navigation/guestRoute'
import { resetToMainApp } from '@/Core/Navigation/resetToMainApp'
import { resetToProfileSetup } from '@/Core/Navigation/resetToProfileSetup'
import type { ProfileSetupParams } from '@/Core/Navigation/routes'
import { parseCurrentUser, personId } from '@/Core/person'
import { isRecord } from '@/Core/records'
import { restorePreferences } from '@/Core/Session/preferences'
import { storeData } from '@/Core/Storage/storage'
import type { AuthSession } from '@/Core/Storage/storage.types'
import { Store } from '@/Core/Store/store'
import { updateUser } from '@/Core/Store/userSlice'
import { syncAppLock } from '@/Services/AppLock/appLock'
import { payloadRecord } from './payloadRecord'
import { fillSignUpForm } from './signUpForm'

interface SignInFlow {
  needsUser: boolean
  /**
   * Whether the app counts the person as signed in while their profile is still to be completed.
   */
  signsInEarly: boolean
  /** For an incomplete profile: puts email, phone and password into the profile form's store. */
  prefillsForm: boolean
}

const FLOWS = {
  signIn: { needsUser: false, signsInEarly: true, prefillsForm: false },
  registration: { needsUser: true, signsInEarly: true, prefillsForm: true },
  code: { needsUser: true, signsInEarly: false, prefillsForm: true },
  approval: { needsUser: true, signsInEarly: false, prefillsForm: false },
} satisfies Record<string, SignInFlow>

/** The fields of a response that belong to the session, not to the person. */
export const TOKEN_FIELDS = [
  'token',
  'refreshToken',
  'tokenType',
  'expiresIn',
  'refreshExpiresIn',
  'roles',
  'scopes',
] as const

/**
 * Signs in with the session in a response and opens the main app, or the profile form if the
 * profile is incomplete. Returns false and changes nothing if there is no usable session.
 */
export async function completeAuthSession(
  response: unknown,
  flowName: keyof typeof FLOWS,
  profile: ProfileSetupParams = {},
): Promise<boolean> {
  const flow: SignInFlow = FLOWS[flowName]
  const session = payloadRecord(response) as Partial<AuthSession>
  const user = isRecord(session.user) ? parseCurrentUser(session.user) : undefined
  if (!session.token || (flow.needsUser && !user)) return false
  // Ignore a late response if somebody else has signed in meanwhile.
  const userState = Store.getState().user
  const isSignedIn = Boolean(userState.token && userState.isProfileComplete)
  if (isSignedIn && personId(user) !== personId(userState.user)) return true

  const isProfileComplete = Boolean(user?.isProfileComplete)
  const tokens = Object.fromEntries(TOKEN_FIELDS.map((field) => [field, session[field]]))
  const newSession = { ...tokens, user, isFirstTime: false, isProfileComplete }

  // Before the dispatch below: the app re-renders at once and may read the stored session.
  await storeData({ ...newSession, isLogin: true }, 'user')
  await storeData({ isFirstTime: false }, 'isFirstTime')
  const { email = '', phone = '', password = '' } = profile
  const account = { email: email || user?.email, phone: phone || user?.phone_number }
  const isFormPrefilled = flow.prefillsForm && !isProfileComplete
  fillSignUpForm(account, isFormPrefilled ? { email, phone, password } : {})
  const isLogin = isProfileComplete || flow.signsInEarly || undefined
  // Before the dispatch, or the app would show for a moment what the PIN screen has to cover.
  if (user) syncAppLock(user)
  Store.dispatch(updateUser({ ...newSession, isLogin }))
  void restorePreferences(Store.dispatch)

  if (isProfileComplete) resetToMainApp(takeGuestRoute())
  else resetToProfileSetup(profile)
  return true
}
