import { toLatinDigits } from '@/Core/digits'

export const CODE_LENGTH = 6

/**
 * Finds the code in the text of the field: typed digits, or a whole message that was pasted or
 * suggested. `previous`: the text before, dropped if a whole code is pasted after it.
 */
export function readCode(input: string, previous = ''): string {
  const text = toLatinDigits(input)
  const added = text.startsWith(previous) ? text.slice(previous.length) : text
  const fullCode = added.match(/\d+/g)?.find((digits) => digits.length === CODE_LENGTH)
  return fullCode ?? text.replace(/\D/g, '').slice(0, CODE_LENGTH)
}
