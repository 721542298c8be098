import { inLatinDigits } from '@/Core/digits'

export const CODE_LENGTH = 6

/**
 * Finds the code in the text of the field: typed digits, or a whole message that was pasted or
 * suggested. `before`: the previous text, dropped if a whole code is pasted after it.
 */
export function readCode(typed: string, before = ''): string {
  const text = inLatinDigits(typed)
  const added = text.startsWith(before) ? text.slice(before.length) : text
  const whole = added.match(/\d+/g)?.find((run) => run.length === CODE_LENGTH)
  return whole ?? text.replace(/\D/g, '').slice(0, CODE_LENGTH)
}
