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

/** Who proves with a code that an address or a number is theirs. */
export interface CodeOwner {
  identifier: Identifier
  password: string
  /** The code completes a registration; otherwise a sign-in. */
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

/** A sign-in that now waits for another device. */
type HeldSignIn = RouteParams['DeviceApprovalWaitScreen']

/**
 * Lets one person in by code, in as many attempts as it takes. An attempt opens the main app or the
 * profile form itself, or gives a sign-in that another device has to approve. `isUnanswered`: one may have
 * been on its way when the phone ended the app.
 */
export function entryByCode(
  owner: CodeOwner,
  isUnanswered = false,
): (code: string) => Promise<HeldSignIn | null> {
  const { identifier, password, joins } = owner
  const profile = profileParams(identifier, password)
  // A code works once. After that only the sign-in is left to do, however often it is tried.
  let isSpent = false

  /** Undefined: refused, or nothing came of it. */
  const tryAutoLoginAfterOtp = async (): Promise<HeldSignIn | null | undefined> => {
    const request = passwordSignIn(identifier, password)
    // The server looks for a number under either name.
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
      // The code may have worked the first time, and only the answer got lost.
      const held =
        isDenied(failure) && isUnanswered && (await tryAutoLoginAfterOtp().catch(() => undefined))
      // A sign-in that is still held after the code means that the code was wrong.
      if (held === null || (held && joins)) return held
      throw failure
    }
    return signInOrFillProfile()
  }
}
