import { API_ENDPOINTS, type ApiResponse } from '@/Core/Network'
import type { Identifier } from './identifier'
import { postAuth, refusalOf } from './postAuth'
import { resultOf } from './resultOf'

interface SignUpCheck {
  /** There is such an account already. */
  exists: boolean
  /** A code is on its way to the person. Otherwise the reply holds their session, or a refusal. */
  needsCode: boolean
  message: unknown
  reply: ApiResponse
}

/** Asks to join. */
export async function checkSignUp(identifier: Identifier, password: string): Promise<SignUpCheck> {
  const reply = await postAuth(API_ENDPOINTS.auth.signupV2Check, { ...identifier, password })
  const { exists, needsOtp, message } = resultOf(reply)
  return {
    exists: Boolean(exists),
    needsCode: Boolean(needsOtp),
    message,
    reply,
  }
}

/** The server sends a code each time that it is asked. */
export async function sendSignUpCode(identifier: Identifier, password: string): Promise<void> {
  const { exists, needsCode, message } = await checkSignUp(identifier, password)
  if (exists || !needsCode) throw refusalOf({ message })
}
