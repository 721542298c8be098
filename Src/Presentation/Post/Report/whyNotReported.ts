import { extractApiErrorMessage, isUnclear } from '@/Core/Network'
import type { Lookup } from '@/Presentation/Translations/keys'

/** The title and message to show when sending a report has failed. */
export const whyNotReported = (
  error: unknown,
  t: Lookup<'homeScreen'>,
  [title, withoutReason]: readonly [title: string, message: string],
): [title: string, message: string] =>
  // Outcome unknown: the message suggests sending the report again, as a duplicate does no harm.
  isUnclear(error)
    ? [t('shared.unclear'), t('report.unanswered')]
    : [title, extractApiErrorMessage(error, withoutReason)]
