import { toDhakaClock } from '@/Core/Network'
import { MONTHS } from '@/Presentation/Translations/dates'
import type { TranslateFunction } from '@/Presentation/Translations/keys'
import { formatDigits, groupDigits } from '@/Presentation/Translations/numbers'
import { translateServerName } from '@/Presentation/Translations/serverNames'
import type { Language } from '@/Presentation/Translations/translator'
import type { FeedItem, ProductRequest } from '@/Services/Posts/reading/records'
import { parseRequestTime } from '@/Services/Posts/reading/requestDetails'

/** Such as "5 Jan 2027". In Bengali the month is written in full, as it has no short form. */
export function requestDate(text: string | undefined, language: Language): string | undefined {
  const date = parseRequestTime(text)
  if (Number.isNaN(date.getTime())) return undefined
  const month = MONTHS[language][date.getMonth()]?.slice(0, language === 'en' ? 3 : undefined)
  return formatDigits(`${date.getDate()} ${month} ${date.getFullYear()}`, language)
}

export function requestPrice(
  { is_free, price }: Pick<ProductRequest, 'is_free' | 'price'>,
  language: Language,
  t: TranslateFunction<'homeScreen'>,
): string {
  if (is_free) return t('createPost.specialPost.priceFree')
  return `৳${groupDigits(Number(price), language, true)}`
}

export const offerCondition = (
  { condition = '' }: Pick<ProductRequest, 'condition'>,
  t: TranslateFunction<'homeScreen'>,
): string =>
  ({
    NEW: t('createPost.forms.essentials.conditionNew'),
    USED: t('createPost.forms.essentials.conditionUsed'),
  })[condition.toUpperCase()] ?? condition

/** The translated category of the offered food or item. */
export const offerCategory = (
  { category, customCategory }: Pick<ProductRequest, 'category' | 'customCategory'>,
  language: Language,
): string | undefined =>
  translateServerName(category || customCategory || '', language) || undefined

/** Whether the post offers food; otherwise it offers an item. */
export const isFoodOffer = ({
  product_request: offer,
  postCategory,
}: Pick<FeedItem, 'product_request' | 'postCategory'>): boolean =>
  offer?.type === 'FOOD' || postCategory === 'food'

interface OfferState {
  isOpen: boolean
  isExpired: boolean
  label: 'active' | 'expired' | 'fulfilled' | 'cancelled'
  colour: string
}

/** The states in which a request can end, each with its colour. */
export const END_COLOURS = {
  fulfilled: '#2563EB',
  cancelled: '#6B7280',
  expired: '#DC2626',
} as const

export function offerState(
  { status, available_until }: Pick<ProductRequest, 'status' | 'available_until'>,
  now = toDhakaClock(),
): OfferState {
  const upperStatus = (status || 'ACTIVE').toUpperCase()
  const isExpired = parseRequestTime(available_until).getTime() < now
  const isOpen = upperStatus === 'ACTIVE' && !isExpired
  if (upperStatus === 'FULFILLED' || upperStatus === 'CANCELLED') {
    const label = upperStatus === 'FULFILLED' ? 'fulfilled' : 'cancelled'
    return {
      isOpen,
      isExpired,
      label,
      colour: isExpired ? END_COLOURS.expired : END_COLOURS[label],
    }
  }
  return {
    isOpen,
    isExpired,
    label: isExpired ? 'expired' : 'active',
    colour: isExpired ? END_COLOURS.expired : isOpen ? '#16A34A' : '#6B7280',
  }
}
