import { inBengaliDigits } from '@/Core/digits'
import type { Language } from './translator'

/** "1:05" */
export function clockTime(seconds: number): string {
  const whole = Math.max(0, Math.floor(seconds))
  return `${Math.floor(whole / 60)}:${String(whole % 60).padStart(2, '0')}`
}

/** Writes the digits of a text as the language does. */
export const inDigits = (text: string | number, language: Language): string =>
  language === 'bn' ? inBengaliDigits(text) : String(text)
