import { shortDayText } from '@/Presentation/Translations/dates'
import type { Language } from '@/Presentation/Translations/translator'

/** The text itself when it is no time. */
export function ticketDay(time: string, language: Language): string {
  const date = new Date(time)
  return Number.isNaN(date.getTime()) ? time : shortDayText(date, language)
}
