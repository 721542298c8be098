import { placeName } from '@/Presentation/Location/placeName'
import type { TranslateFunction } from '@/Presentation/Translations/keys'
import { formatDigits, groupDigits, moneyText } from '@/Presentation/Translations/numbers'
import type { Language } from '@/Presentation/Translations/translator'
import type { AdAge, AdTargeting } from '@/Services/Ads/campaign'
import { AGES, isGlobal, sanitizeAge } from '@/Services/Ads/targeting'
import { interestName } from './interestNames'

type Translate = TranslateFunction<'homeScreen'>

/** Formats an amount, without cents if it is 0 or at least 100. */
export const adMoney = (amount: number, currency: string, language: Language): string =>
  moneyText(amount, currency, language, amount >= 100 || amount === 0 ? 0 : 2)

/** "13%", "1.5%" */
export const percentText = (value: number, language: Language): string =>
  `${formatDigits(value >= 10 ? Math.round(value) : value.toFixed(1), language)}%`

export const rangeText = (from: number, to: number, language: Language): string =>
  `${groupDigits(from, language)}–${groupDigits(to, language)}`

/** "18-45", "Below 30" */
export function ageText({ mode, minAge, maxAge }: AdAge, language: Language, t: Translate): string {
  const [from, to] = [formatDigits(minAge, language), formatDigits(maxAge, language)]
  if (mode === 'below') return t('campaigns.ageBelow', { age: to })
  if (mode === 'upto') return t('campaigns.ageUpTo', { age: to })
  return t('campaigns.ageRange', { from, to })
}

/** "18 - 45", or "18 - 65+": the highest age of the slider includes everybody older. */
export function ageRangeText(age: AdAge, language: Language, t: Translate): string {
  const { minAge, maxAge } = sanitizeAge(age)
  return t('audience.ages', {
    from: formatDigits(minAge, language),
    to: formatDigits(maxAge, language) + (maxAge >= AGES.oldest ? '+' : ''),
  })
}

export function interestsText(interests: string[], language: Language, t: Translate): string {
  if (!interests.length) return t('audience.editor.noneSelected')
  const names = interests
    .slice(0, 2)
    .map((name) => interestName(name, language))
    .join(', ')
  const count = formatDigits(interests.length - 2, language)
  return interests.length > 2 ? t('audience.editor.more', { names, count }) : names
}

export function placeText(targeting: AdTargeting, language: Language, t: Translate): string {
  const { locationName } = targeting
  if (isGlobal(targeting)) return t('audience.everywhere')
  return placeName(locationName, language, t)
}

/** An audience in one line: place, ages, interests. */
export function formatAudienceMeta(
  targeting: AdTargeting,
  language: Language,
  t: Translate,
): string {
  const km = t('audience.km', { count: formatDigits(targeting.radiusKm, language) })
  const place = placeText(targeting, language, t)
  return [
    isGlobal(targeting) ? place : `${place} (${km})`,
    ageRangeText(targeting.age, language, t),
    interestsText(targeting.interests, language, t),
  ].join(' · ')
}
