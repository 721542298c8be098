import { inLatinDigits } from '@/Core/digits'

export const CODE_LENGTH = 6

/**
 * The code in what a field holds after typing, pasting or the phone's own suggestion. That may be a
 * whole message, also one pasted behind a code from before.
 */
export function readCode(typed: string, before = ''): string {
  const text = inLatinDigits(typed)
  const added = text.startsWith(before) ? text.slice(before.length) : text
  const whole = added.match(/\d+/g)?.find((run) => run.length === CODE_LENGTH)
  return whole ?? text.replace(/\D/g, '').slice(0, CODE_LENGTH)
}
