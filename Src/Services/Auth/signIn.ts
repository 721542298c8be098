import { API_ENDPOINTS, type ApiResponse } from '@/Core/Network'
import { parseBoolean, parseFields, parseText } from '@/Core/parsers'
import type { LoginApprovalChallenge, SignInRequest } from '@/Core/types'
import type { GoogleAccount } from '@/Platform/otherApps/google.types'
import { parseTime } from '@/Services/timestamps'
import type { Identifier } from './identifier'
import { payloadRecord } from './payloadRecord'
import { postAuth } from './postAuth'

/** The server's response to a sign-in. A refusal may come without a message. */
type SignInResult =
  | { kind: 'challenge'; challenge: LoginApprovalChallenge }
  | { kind: 'session'; response: ApiResponse }
  | { kind: 'refusal'; message: unknown }

function isPendingDeviceApprovalResponse(response: unknown): boolean {
  const { requiresApproval, requestToken } = payloadRecord(response)
  return parseBoolean(requiresApproval) === true && Boolean(requestToken)
}

const CHALLENGE_FIELDS = [
  [parseText, 'requestToken approvalStatus message deviceName'],
  [parseTime, 'expiresAt'],
] as const satisfies Parameters<typeof parseFields>[1]

/** The approval by another device that a sign-in needs; `undefined` if it needs none. */
export const parseChallenge = (response: unknown): LoginApprovalChallenge | undefined =>
  isPendingDeviceApprovalResponse(response)
    ? (parseFields(payloadRecord(response), CHALLENGE_FIELDS) as unknown as LoginApprovalChallenge)
    : undefined

export const passwordSignInRequest = (identifier: Identifier, password: string): SignInRequest => ({
  endpoint: API_ENDPOINTS.auth.login,
  payload: { password, ...identifier },
})

export const googleSignInRequest = ({ id, email, name, photo, idToken }: GoogleAccount) => ({
  endpoint: API_ENDPOINTS.auth.google,
  payload: {
    firebaseToken: idToken,
    firebaseUid: id,
    email: email ?? '',
    name: name ?? '',
    photoUrl: photo ?? '',
  },
})

export async function sendSignIn({ endpoint, payload }: SignInRequest): Promise<SignInResult> {
  const response = await postAuth(endpoint, payload)
  const challenge = parseChallenge(response)
  if (challenge) return { kind: 'challenge', challenge }
  const body = payloadRecord(response)
  if (body.token) return { kind: 'session', response }
  return { kind: 'refusal', message: body.message ?? response.message }
}
