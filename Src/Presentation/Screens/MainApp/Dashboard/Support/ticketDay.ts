import { shortDayText } from '@/Presentation/Translations/dates'
import type { Language } from '@/Presentation/Translations/translator'

/** A time as a short date; an unreadable one is returned as it is. */
export function ticketDay(time: string, language: Language): string {
  const date = new Date(time)
  return Number.isNaN(date.getTime()) ? time : shortDayText(date, language)
}
