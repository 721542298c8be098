import { type FieldPaths, first } from '@/Core/readers'
import { resolveDonationRequestType } from './postCategory'
import { BLOOD_REQUEST, OFFER } from './postFields'
import type { BackendPost, BloodRequest, ProductRequest } from './records'

/** Reads the value of each field, by its paths in `table`. */
const readAll = (post: BackendPost, table: Readonly<Record<string, FieldPaths>>) =>
  Object.fromEntries(Object.entries(table).map(([field, at]) => [field, first(post, at)]))

export function toBloodRequest(post: BackendPost): BloodRequest | undefined {
  if (!post.blood_request && post.type !== 'BLOOD_REQUEST') return undefined
  const found: Partial<BloodRequest> = readAll(post, BLOOD_REQUEST)
  const numbers = found.contact_numbers
  return {
    ...found,
    bag_count: found.bag_count ?? 1,
    location: found.location ?? '',
    status: found.status ?? 'ACTIVE',
    contact: found.contact ?? (Array.isArray(numbers) ? numbers.join(', ') : undefined),
  }
}

export function toProductRequest(
  post: BackendPost,
  postCategory: string | undefined,
): ProductRequest | undefined {
  if (!post.product_request && post.type !== 'DONATION_REQUEST') return undefined
  const found: Partial<ProductRequest> = readAll(post, OFFER)
  return {
    ...found,
    quantity: found.quantity ?? 1,
    price: found.price ?? 0,
    is_free: found.is_free ?? true,
    status: found.status ?? 'ACTIVE',
    type:
      resolveDonationRequestType(post.product_request, post, postCategory) ??
      (postCategory === 'food' ? 'FOOD' : 'PRODUCT'),
  }
}
