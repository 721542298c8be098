import { API_ENDPOINTS, type ApiResponse } from '@/Core/Network'
import type { Identifier } from './identifier'
import { postAuth, refusalOf } from './postAuth'
import { resultOf } from './resultOf'

interface SignUpCheck {
  /** The account exists already. */
  exists: boolean
  /** The server has sent a code to the person. Otherwise `reply` holds a session or a refusal. */
  needsCode: boolean
  message: unknown
  reply: ApiResponse
}

/** Starts a registration. */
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

/** Sends a code by starting the registration again: the server sends a new one each time. */
export async function sendSignUpCode(identifier: Identifier, password: string): Promise<void> {
  const { exists, needsCode, message } = await checkSignUp(identifier, password)
  if (exists || !needsCode) throw refusalOf({ message })
}
