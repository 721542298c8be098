import { extractApiErrorMessage, isUnclear } from '@/Core/Network'
import type { Lookup } from '@/Presentation/Translations/keys'

/** What to tell somebody whose report came to no clear end. */
export const whyNotReported = (
  error: unknown,
  t: Lookup<'homeScreen'>,
  withoutReason: string,
): string =>
  // The server had the report in its hands, or may have had it: a second one would say the same.
  isUnclear(error) ? t('report.unanswered') : extractApiErrorMessage(error, withoutReason)
