import { isRecord } from '@/Core/records'
import { phoneStorage } from '@/Platform/stores/stores'

/**
 * The step of a code that somebody left to read it: a phone that is short of memory ends the app
 * meanwhile. Never holds a password, only that there is none.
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
/** Longer than a code lives, since another can be sent from there. */
const LIFETIME_MS = 15 * 60_000

/** Until the returned function is called, or the app is closed for long. */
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
