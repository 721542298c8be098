import type { Lookup } from '@/Presentation/Translations/keys'
import type { AudienceChoice } from '@/Services/Ads/audienceChoice'

export const audienceTitle = (
  { mode, targeting }: AudienceChoice,
  t: Lookup<'homeScreen'>,
): string =>
  mode === 'saved' ? (targeting.audienceName ?? t('audience.saved')) : t(`audience.${mode}`)
