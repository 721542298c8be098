import { resetToProfileSetup } from '@/Core/Navigation/resetToProfileSetup'
import type { RouteParams } from '@/Core/Navigation/routes'
import { API_ENDPOINTS, isDenied } from '@/Core/Network'
import { completeAuthSession } from './completeAuthSession'
import { type Identifier, profileParams } from './identifier'
import { askAuth, postAuth, refusalOf } from './postAuth'
import { resultOf } from './resultOf'
import { passwordSignIn, sendSignIn } from './signIn'
import { sendSignUpCode } from './signUp'
import { openSignUpForm } from './signUpForm'

const { auth } = API_ENDPOINTS

/** Somebody who proves with a code that an email address or a phone number is theirs. */
export interface CodeOwner {
  identifier: Identifier
  password: string
  /** True: the code completes a registration; false: a sign-in. */
  joins: boolean
}

export async function sendCode({ identifier, password, joins }: CodeOwner): Promise<void> {
  if (joins) return sendSignUpCode(identifier, password)
  const path = 'email' in identifier ? auth.sendOtp : auth.sendPhoneOtp
  await askAuth(path, { ...identifier, forceOTP: true }, { yes: [200, 201] })
}

function sendCodeIn({ identifier, password, joins }: CodeOwner, otp: string) {
  if (joins) return postAuth(auth.signupV2VerifyOtp, { ...identifier, otp, password })
  if ('email' in identifier) return postAuth(auth.verifyOtp, { ...identifier, otp })
  return postAuth(auth.verifyPhoneOtp, { ...identifier, otp, password })
}

/** A sign-in that has to be approved on another device. */
type HeldSignIn = RouteParams['DeviceApprovalWaitScreen']

/**
 * Returns a function that signs one person in by code; after a failure, call it again. It opens the
 * main app or the profile form, or returns a sign-in that another device has to approve.
 * `isUnanswered`: an earlier attempt may have been in flight when Android closed the app.
 */
export function entryByCode(
  owner: CodeOwner,
  isUnanswered = false,
): (code: string) => Promise<HeldSignIn | null> {
  const { identifier, password, joins } = owner
  const profile = profileParams(identifier, password)
  // A code works only once: after the server has accepted it, further attempts just sign in.
  let isSpent = false

  /** `null`: signed in. `undefined`: the server gave no session. */
  const tryAutoLoginAfterOtp = async (): Promise<HeldSignIn | null | undefined> => {
    const request = passwordSignIn(identifier, password)
    // The server may expect the number as `phone` instead of `phoneNumber`.
    if (profile.phone) request.payload.phone = profile.phone
    const answer = await sendSignIn(request)
    if (answer.kind === 'challenge') {
      const { challenge } = answer
      return { pendingApproval: challenge, retryRequest: request, profileSetupParams: profile }
    }
    const isIn =
      answer.kind === 'session' && (await completeAuthSession(answer.reply, 'code', profile))
    return isIn ? null : undefined
  }

  const signInOrFillProfile = async () => {
    const held = await tryAutoLoginAfterOtp()
    if (held !== undefined) return held
    openSignUpForm(profile, { email: '', phone: '', ...profile })
    resetToProfileSetup(profile)
    return null
  }

  return async (code) => {
    if (isSpent) return signInOrFillProfile()
    try {
      const reply = await sendCodeIn(owner, code)
      const message = resultOf(reply).message ?? reply.message
      if (reply.success === false) throw refusalOf({ message })
      if (await completeAuthSession(reply, 'code', profile)) return null
      if (!joins && !reply.verified) throw refusalOf(reply)
      isSpent = true
    } catch (failure) {
      if (!isDenied(failure)) isUnanswered = true
      // If an earlier attempt used up the code but its response was lost, signing in works.
      const held =
        isDenied(failure) && isUnanswered && (await tryAutoLoginAfterOtp().catch(() => undefined))
      // An earlier attempt has worked if the person is signed in, or if a new account only awaits
      // approval. An existing account may need approval even after a wrong code: report the error.
      if (held === null || (held && joins)) return held
      throw failure
    }
    return signInOrFillProfile()
  }
}
