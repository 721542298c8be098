import { extractApiErrorMessage, isUnclear } from '@/Core/Network'
import type { Lookup } from '@/Presentation/Translations/keys'

/** What to tell somebody whose report came to no good end. */
export const whyNotReported = (
  error: unknown,
  t: Lookup<'homeScreen'>,
  [title, withoutReason]: readonly [title: string, message: string],
): [title: string, message: string] =>
  // The server had the report in its hands, or may have had it: a second one would say the same.
  isUnclear(error)
    ? [t('shared.unclear'), t('report.unanswered')]
    : [title, extractApiErrorMessage(error, withoutReason)]
