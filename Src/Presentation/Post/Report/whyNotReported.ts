import { extractApiErrorMessage, RequestError } from '@/Core/Network'
import type { Lookup } from '@/Presentation/Translations/keys'

/** The server had the report in its hands: a second one would say the same. */
const isUnanswered = (error: unknown) =>
  error instanceof RequestError && (error.statusCode === 408 || Number(error.statusCode) >= 500)

/** What to tell somebody whose report came to no clear end. */
export const whyNotReported = (
  error: unknown,
  t: Lookup<'homeScreen'>,
  withoutReason: string,
): string =>
  isUnanswered(error) ? t('report.unanswered') : extractApiErrorMessage(error, withoutReason)
