import { formatTimeAgo } from '@/Presentation/Translations/ages'
import type { TranslateFunction } from '@/Presentation/Translations/keys'
import type { Language } from '@/Presentation/Translations/translator'

/** The age of a comment in short form, such as "5m". */
export const formatCommentTime = (
  time: string | undefined,
  t: TranslateFunction<'homeScreen'>,
  language: Language,
): string =>
  formatTimeAgo(
    time,
    {
      justNow: () => t('comments.justNow'),
      minutes: (number) => t('comments.minutes', { number }),
      hours: (number) => t('comments.hours', { number }),
      days: (number) => t('comments.days', { number }),
    },
    language,
  ) || t('comments.justNow')
