import { fieldPaths, lowerCaseText, readField } from '@/Core/parsers'
import { OFFER_CATEGORY_PATHS, POST_PATHS } from './postFields'
import type { BackendPost, DonationRequestType } from './records'

const SLUG = fieldPaths('slug name label')

const slugOf = (value: unknown): string | undefined =>
  lowerCaseText(typeof value === 'object' ? readField(value, SLUG) : value) || undefined

const SLUG_OF_TYPE = { FOOD: 'food', PRODUCT: 'essentials' } as const

/** Whether a donation post offers food or something else; `undefined` if no field says so. */
export function resolveDonationRequestType(
  offerRecord: unknown,
  post: BackendPost,
  knownCategory?: string,
): DonationRequestType | undefined {
  const type = lowerCaseText(
    readField(offerRecord, OFFER_CATEGORY_PATHS.type) ?? readField(post, POST_PATHS.categoryType),
  )
  if (type === 'food') return 'FOOD'
  if (type === 'product') return 'PRODUCT'

  const offer = (offerRecord ?? {}) as Record<string, unknown>
  if (offer.foodCategoryId || offer.foodCategory) return 'FOOD'
  if (offer.productCategoryId || offer.productCategory) return 'PRODUCT'

  const category = lowerCaseText(
    knownCategory ??
      readField(offerRecord, OFFER_CATEGORY_PATHS.slugOrName) ??
      post.category ??
      post.post_category,
  )
  if (category.includes('food')) return 'FOOD'
  return category === 'essentials' || category === 'essential' ? 'PRODUCT' : undefined
}

function donationSlug(post: BackendPost, category?: string): string | undefined {
  const type = resolveDonationRequestType(post.product_request, post, category)
  if (type) return SLUG_OF_TYPE[type]
  return category?.includes('product') ? 'essentials' : undefined
}

/** The category of a post, such as "blood" or "food", from the first field that tells it. */
export function getPostCategory(type: unknown, post: BackendPost): string | undefined {
  if (type === 'BLOOD_REQUEST') return 'blood'
  const category = slugOf(post.category) ?? slugOf(post.post_category) ?? slugOf(post.ai_category)
  const offerSlug = type === 'DONATION_REQUEST' ? donationSlug(post, category) : undefined
  if (offerSlug ?? category) return offerSlug ?? category

  const offer = post.product_request
  for (const paths of offer ? OFFER_CATEGORY_PATHS.slugs : []) {
    const slug = slugOf(readField(offer, paths))
    if (slug) return slug
  }
  const offerType = resolveDonationRequestType(offer, post)
  return offerType && SLUG_OF_TYPE[offerType]
}
