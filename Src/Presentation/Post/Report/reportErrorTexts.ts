import { extractApiErrorMessage, mayHaveSucceeded } from '@/Core/Network'
import type { TranslateFunction } from '@/Presentation/Translations/keys'

/** The title and message to show when sending a report has failed. */
export const reportErrorTexts = (
  error: unknown,
  t: TranslateFunction<'homeScreen'>,
  [title, fallback]: readonly [title: string, message: string],
): [title: string, message: string] =>
  // Outcome unknown: the message suggests sending the report again, as a duplicate does no harm.
  mayHaveSucceeded(error)
    ? [t('shared.unclear'), t('report.unanswered')]
    : [title, extractApiErrorMessage(error, fallback)]
