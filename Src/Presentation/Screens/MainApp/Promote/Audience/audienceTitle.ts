import type { TranslateFunction } from '@/Presentation/Translations/keys'
import type { AudienceChoice } from '@/Services/Ads/audienceChoice'

export const audienceTitle = (
  { mode, targeting }: AudienceChoice,
  t: TranslateFunction<'homeScreen'>,
): string =>
  mode === 'saved' ? (targeting.audienceName ?? t('audience.saved')) : t(`audience.${mode}`)
