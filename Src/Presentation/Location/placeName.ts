import type { TranslateFunction } from '@/Presentation/Translations/keys'
import type { Language } from '@/Presentation/Translations/translator'
import { REGIONS } from '@/Services/Ads/targeting'

const NAMED_PLACES = [...REGIONS, 'Bangladesh'] as const

/** Translates the names of known regions; all other addresses stay as they are. */
export function placeName(
  address: string,
  language: Language,
  t: TranslateFunction<'homeScreen'>,
): string {
  const region = language === 'bn' && NAMED_PLACES.find((name) => name === address)
  return region ? t(`audience.regions.${region}`) : address
}
