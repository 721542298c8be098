import { API_ENDPOINTS, type ApiResponse } from '@/Core/Network'
import type { Identifier } from './identifier'
import { payloadRecord } from './payloadRecord'
import { postAuth, refusalError } from './postAuth'

interface SignUpStart {
  /** The account exists already. */
  exists: boolean
  /** The server has sent a code to the person. Otherwise `response` has a session or a refusal. */
  needsCode: boolean
  message: unknown
  response: ApiResponse
}

/** Starts a registration. */
export async function startSignUp(identifier: Identifier, password: string): Promise<SignUpStart> {
  const response = await postAuth(API_ENDPOINTS.auth.signupV2Check, { ...identifier, password })
  const { exists, needsOtp, message } = payloadRecord(response)
  return {
    exists: Boolean(exists),
    needsCode: Boolean(needsOtp),
    message,
    response,
  }
}

/** Sends a code by starting the registration again: the server sends a new one each time. */
export async function sendSignUpCode(identifier: Identifier, password: string): Promise<void> {
  const { exists, needsCode, message } = await startSignUp(identifier, password)
  if (exists || !needsCode) throw refusalError({ message })
}
