import { API_ENDPOINTS } from '@/Core/Network'
import { ownPersonIn } from '@/Core/person'
import { expectSession, sessionNumber } from '@/Core/Session/sessionNumber'
import { getStoredAuthSession, persistAuthSession } from '@/Core/Storage/storage'
import type { AuthSession } from '@/Core/Storage/storage.types'
import { Store } from '@/Core/Store/store'
import { updateUser } from '@/Core/Store/userSlice'
import type { CurrentUserProfile, LoginApprovalChallenge, SignInRequest } from '@/Core/types'
import { TOKEN_FIELDS } from '@/Services/Auth/completeAuthSession'
import { resultOf } from '@/Services/Auth/resultOf'
import { challengeIn, sendSignIn } from '@/Services/Auth/signIn'
import { formOf } from '@/Services/formOf'
import { serverReply } from '@/Services/server'
import { clearFetchMeCache, fetchMe } from '@/Services/Users/currentUser'
import type { ProfilePictures } from '@/Services/Users/keptProfile'
import { previewOf } from './profilePictures'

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
  /** Shown at once; they are uploaded afterwards. */
  pictures: ProfilePictures
}

type ProfileAnswer =
  | { kind: 'complete' }
  | { kind: 'challenge'; challenge: LoginApprovalChallenge; request: SignInRequest }
  /** The profile is stored, but there is no session to go on with. */
  | { kind: 'signedOut' }

/** Lays what a reply says of the session over the session that is there. */
async function keepSession(
  reply: object,
  isProfileComplete: boolean,
  shown?: Partial<CurrentUserProfile>,
): Promise<void> {
  const answer = { ...reply, ...resultOf(reply) } as Partial<AuthSession>
  const tokens = Object.fromEntries(
    TOKEN_FIELDS.filter((field) => answer[field]).map((field) => [field, answer[field]]),
  )
  const stored = await getStoredAuthSession()
  const person = ownPersonIn(answer.user)
  const user = { ...stored?.user, isProfileComplete, ...person }
  const session = {
    ...tokens,
    user,
    isFirstTime: false,
    isProfileComplete,
    pendingOnboardingStep: null,
  }
  await persistAuthSession({ ...session, isLogin: true })
  // A person counts as signed in only with the profile: before, the form would start afresh.
  const isLogin = isProfileComplete || undefined
  Store.dispatch(updateUser({ ...session, user: { ...user, ...shown }, isLogin }))
}

const profileForm = ({ profile, password }: ProfileSubmission): FormData =>
  formOf({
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

/** Stores the profile and opens the session for the app. Raises when the server refuses it. */
export async function completeProfile(submission: ProfileSubmission): Promise<ProfileAnswer> {
  const { profile, password, signInBy, pictures } = submission
  const number = sessionNumber()
  const token = () => Store.getState().user.token
  const request: SignInRequest = {
    endpoint: API_ENDPOINTS.auth.login,
    payload: { password, [signInBy]: profile[signInBy] },
  }

  if (!token() && password) {
    // The account may come into being only with the profile, so a refusal says nothing yet.
    const answer = await sendSignIn(request).catch(() => null)
    if (answer?.kind === 'challenge') return { ...answer, request }
    if (answer?.kind === 'session') await keepSession(answer.reply, false)
  }

  expectSession(number)
  const reply = await serverReply.form(API_ENDPOINTS.user.sync, profileForm(submission))
  const challenge = challengeIn(reply)
  if (challenge) return { kind: 'challenge', challenge, request }
  const hasSession = Boolean(token() || resultOf(reply).token || reply.token)
  if (!hasSession || number !== sessionNumber()) return { kind: 'signedOut' }
  clearFetchMeCache()
  await keepSession(reply, true, previewOf(pictures))
  return { kind: 'complete' }
}

/** Lets a person in whose profile the server has already; false when it has none. */
export async function enterWithStoredProfile(pictures: ProfilePictures = {}): Promise<boolean> {
  const number = sessionNumber()
  const { person: user } = await fetchMe({ force: true })
  if (!user?.isProfileComplete || number !== sessionNumber()) return false
  await keepSession({ user }, true, previewOf(pictures))
  return true
}
