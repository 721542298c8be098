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

const STORED_AS = 'codeStep'
/** Longer than a code is valid, since the screen can send another one. */
const LIFETIME_MS = 15 * 60_000

/** Stores the step until the returned function is called or the step expires. */
export function keepCodeStep(step: CodeStep): () => void {
  phoneStorage.set(STORED_AS, JSON.stringify({ step, keptAt: Date.now() }))
  return () => phoneStorage.remove(STORED_AS)
}

export function readCodeStep(now = Date.now()): CodeStep | undefined {
  try {
    const kept: unknown = JSON.parse(phoneStorage.get(STORED_AS) ?? 'null')
    if (!isRecord(kept) || !isRecord(kept.step)) return undefined
    const age = now - Number(kept.keptAt)
    return age >= 0 && age < LIFETIME_MS ? (kept.step as CodeStep) : undefined
  } catch {
    return undefined
  }
}
