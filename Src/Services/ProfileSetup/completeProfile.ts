import { API_ENDPOINTS } from '@/Core/Network'
import { parseCurrentUser } from '@/Core/person'
import { sessionNumber, throwIfSessionEnded } from '@/Core/Session/sessionNumber'
import { getStoredAuthSession, persistAuthSession } from '@/Core/Storage/storage'
import type { AuthSession } from '@/Core/Storage/storage.types'
import { Store } from '@/Core/Store/store'
import { updateUser } from '@/Core/Store/userSlice'
import type { CurrentUserProfile, LoginApprovalChallenge, SignInRequest } from '@/Core/types'
import { TOKEN_FIELDS } from '@/Services/Auth/completeAuthSession'
import { payloadRecord } from '@/Services/Auth/payloadRecord'
import { parseChallenge, sendSignIn } from '@/Services/Auth/signIn'
import { buildFormData } from '@/Services/buildFormData'
import { rawServer } from '@/Services/server'
import { clearFetchMeCache, fetchMe } from '@/Services/Users/currentUser'
import type { ProfilePictures } from '@/Services/Users/keptProfile'
import { pictureFields } from './profilePictures'

export interface NewProfile {
  name: string
  email: string
  phone: string
  bloodGroup: string
  gender: string
  dateOfBirth: string
  location: string
  latitude: number
  longitude: number
}

interface ProfileSubmission {
  profile: NewProfile
  password: string
  /** How the account signs in, for a person who has no session yet. */
  signInBy: 'phone' | 'email'
  /** Shown in the app at once, but uploaded afterwards. */
  pictures: ProfilePictures
}

type ProfileResult =
  | { kind: 'complete' }
  | { kind: 'challenge'; challenge: LoginApprovalChallenge; request: SignInRequest }
  /** The server has stored the profile, but there is no session: the person has to sign in. */
  | { kind: 'signedOut' }

/** Merges the tokens and the person in a response into the current session. */
async function storeSession(
  response: object,
  isProfileComplete: boolean,
  localPictures?: Partial<CurrentUserProfile>,
): Promise<void> {
  const payload = { ...response, ...payloadRecord(response) } as Partial<AuthSession>
  const tokens = Object.fromEntries(
    TOKEN_FIELDS.filter((field) => payload[field]).map((field) => [field, payload[field]]),
  )
  const stored = await getStoredAuthSession()
  const serverUser = parseCurrentUser(payload.user)
  const user = { ...stored?.user, isProfileComplete, ...serverUser }
  const session = {
    ...tokens,
    user,
    isFirstTime: false,
    isProfileComplete,
    pendingOnboardingStep: null,
  }
  await persistAuthSession({ ...session, isLogin: true })
  // Leave `isLogin` unchanged until the profile is complete: a change restarts the profile form.
  const isLogin = isProfileComplete || undefined
  Store.dispatch(updateUser({ ...session, user: { ...user, ...localPictures }, isLogin }))
}

const profileForm = ({ profile, password }: ProfileSubmission): FormData =>
  buildFormData({
    name: profile.name,
    email: profile.email,
    phone_number: profile.phone || undefined,
    password: password || undefined,
    blood_group: profile.bloodGroup,
    gender: profile.gender,
    date_of_birth: profile.dateOfBirth,
    location: profile.location,
    latitude: profile.latitude,
    longitude: profile.longitude,
    country: 'BD',
  })

/**
 * Saves the profile on the server, after signing in if there is no session. Throws if saving fails;
 * returns a `challenge` if another device has to approve the sign-in.
 */
export async function completeProfile(submission: ProfileSubmission): Promise<ProfileResult> {
  const { profile, password, signInBy, pictures } = submission
  const session = sessionNumber()
  const token = () => Store.getState().user.token
  const request: SignInRequest = {
    endpoint: API_ENDPOINTS.auth.login,
    payload: { password, [signInBy]: profile[signInBy] },
  }

  if (!token() && password) {
    // Ignore a failure: the account may not exist until the profile is saved.
    const result = await sendSignIn(request).catch(() => null)
    if (result?.kind === 'challenge') return { ...result, request }
    if (result?.kind === 'session') await storeSession(result.response, false)
  }

  throwIfSessionEnded(session)
  const response = await rawServer.form(API_ENDPOINTS.user.sync, profileForm(submission))
  const challenge = parseChallenge(response)
  if (challenge) return { kind: 'challenge', challenge, request }
  const hasSession = Boolean(token() || payloadRecord(response).token || response.token)
  if (!hasSession || session !== sessionNumber()) return { kind: 'signedOut' }
  clearFetchMeCache()
  await storeSession(response, true, pictureFields(pictures))
  return { kind: 'complete' }
}

/** Opens the app if the profile is already complete on the server; otherwise returns false. */
export async function enterWithStoredProfile(pictures: ProfilePictures = {}): Promise<boolean> {
  const session = sessionNumber()
  const { person: user } = await fetchMe({ force: true })
  if (!user?.isProfileComplete || session !== sessionNumber()) return false
  await storeSession({ user }, true, pictureFields(pictures))
  return true
}
