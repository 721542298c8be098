import { resetToProfileSetup } from '@/Core/Navigation/resetToProfileSetup'
import type { RouteParams } from '@/Core/Navigation/routes'
import { API_ENDPOINTS, isCredentialRefusal } from '@/Core/Network'
import { completeAuthSession } from './completeAuthSession'
import { type Identifier, profileParams } from './identifier'
import { payloadRecord } from './payloadRecord'
import { postAuth, refusalError, requestAuth } from './postAuth'
import { passwordSignInRequest, sendSignIn } from './signIn'
import { sendSignUpCode } from './signUp'
import { fillSignUpForm } from './signUpForm'

const { auth } = API_ENDPOINTS

/** Somebody who proves with a code that an email address or a phone number is theirs. */
export interface CodeAccount {
  identifier: Identifier
  password: string
  /** True: the code completes a registration; false: a sign-in. */
  isRegistration: boolean
}

export async function sendCode({
  identifier,
  password,
  isRegistration,
}: CodeAccount): Promise<void> {
  if (isRegistration) return sendSignUpCode(identifier, password)
  const path = 'email' in identifier ? auth.sendOtp : auth.sendPhoneOtp
  await requestAuth(path, { ...identifier, forceOTP: true }, { successStatuses: [200, 201] })
}

function verifyCode({ identifier, password, isRegistration }: CodeAccount, otp: string) {
  if (isRegistration) return postAuth(auth.signupV2VerifyOtp, { ...identifier, otp, password })
  if ('email' in identifier) return postAuth(auth.verifyOtp, { ...identifier, otp })
  return postAuth(auth.verifyPhoneOtp, { ...identifier, otp, password })
}

/** A sign-in that has to be approved on another device. */
type PendingSignIn = RouteParams['DeviceApprovalWaitScreen']

/**
 * Returns a function that signs one person in by code; after a failure, call it again. It opens the
 * main app or the profile form, or returns a sign-in that another device has to approve.
 * `mayCodeBeUsed`: an earlier attempt may have been in flight when Android closed the app.
 */
export function createCodeSignIn(
  account: CodeAccount,
  mayCodeBeUsed = false,
): (code: string) => Promise<PendingSignIn | null> {
  const { identifier, password, isRegistration } = account
  const profile = profileParams(identifier, password)
  // A code works only once: after the server has accepted it, further attempts just sign in.
  let isCodeAccepted = false

  /** `null`: signed in. `undefined`: the server gave no session. */
  const tryAutoLoginAfterOtp = async (): Promise<PendingSignIn | null | undefined> => {
    const request = passwordSignInRequest(identifier, password)
    // The server may expect the number as `phone` instead of `phoneNumber`.
    if (profile.phone) request.payload.phone = profile.phone
    const result = await sendSignIn(request)
    if (result.kind === 'challenge') {
      const { challenge } = result
      return { pendingApproval: challenge, retryRequest: request, profileSetupParams: profile }
    }
    const isSignedIn =
      result.kind === 'session' && (await completeAuthSession(result.response, 'code', profile))
    return isSignedIn ? null : undefined
  }

  const signInOrFillProfile = async () => {
    const pending = await tryAutoLoginAfterOtp()
    if (pending !== undefined) return pending
    fillSignUpForm(profile, { email: '', phone: '', ...profile })
    resetToProfileSetup(profile)
    return null
  }

  return async (code) => {
    if (isCodeAccepted) return signInOrFillProfile()
    try {
      const response = await verifyCode(account, code)
      const message = payloadRecord(response).message ?? response.message
      if (response.success === false) throw refusalError({ message })
      if (await completeAuthSession(response, 'code', profile)) return null
      if (!isRegistration && !response.verified) throw refusalError(response)
      isCodeAccepted = true
    } catch (error) {
      if (!isCredentialRefusal(error)) mayCodeBeUsed = true
      // If an earlier attempt used up the code but its response was lost, signing in works.
      const pending =
        isCredentialRefusal(error) &&
        mayCodeBeUsed &&
        (await tryAutoLoginAfterOtp().catch(() => undefined))
      // An earlier attempt has worked if the person is signed in, or if a new account only awaits
      // approval. An existing account may need approval even after a wrong code: report the error.
      if (pending === null || (pending && isRegistration)) return pending
      throw error
    }
    return signInOrFillProfile()
  }
}
