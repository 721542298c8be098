import { isRecord } from '@/Core/records'
import { phoneStorage } from '@/Platform/stores/stores'

/**
 * The screen for typing a code, to reopen it: while the person reads the code in another app,
 * Android may close this one. The password is not stored; `''` only says that the account has none.
 */
type CodeStep =
  | {
      screen: 'VerifyOtpScreen'
      email?: string
      phone?: string
      useSignupV2?: boolean
      password?: ''
    }
  | { screen: 'ForgotPasswordOtpVerifyScreen'; identifier: string; isEmail: boolean }

const STORAGE_KEY = 'codeStep'
/** Longer than a code is valid, since the screen can send another one. */
const LIFETIME_MS = 15 * 60_000

/** Stores the step until the returned function is called or the step expires. */
export function storeCodeStep(step: CodeStep): () => void {
  phoneStorage.set(STORAGE_KEY, JSON.stringify({ step, keptAt: Date.now() }))
  return () => phoneStorage.remove(STORAGE_KEY)
}

export function readCodeStep(now = Date.now()): CodeStep | undefined {
  try {
    const stored: unknown = JSON.parse(phoneStorage.get(STORAGE_KEY) ?? 'null')
    if (!isRecord(stored) || !isRecord(stored.step)) return undefined
    const age = now - Number(stored.keptAt)
    return age >= 0 && age < LIFETIME_MS ? (stored.step as CodeStep) : undefined
  } catch {
    return undefined
  }
}
