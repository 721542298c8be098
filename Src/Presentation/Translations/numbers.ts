import { inBengaliDigits } from '@/Core/digits'
import type { Language } from './translator'

/** Writes the digits of a text as the language does. */
export const inDigits = (text: string | number, language: Language): string =>
  language === 'bn' ? inBengaliDigits(text) : String(text)
