import { type FieldPaths, readField } from '@/Core/parsers'
import { resolveDonationRequestType } from './postCategory'
import { BLOOD_REQUEST_PATHS, OFFER_PATHS } from './postFields'
import type { BackendPost, BloodRequest, ProductRequest } from './records'

/** Reads the value of each field, by its paths in `table`. */
const readFields = (post: BackendPost, table: Readonly<Record<string, FieldPaths>>) =>
  Object.fromEntries(Object.entries(table).map(([field, paths]) => [field, readField(post, paths)]))

export function toBloodRequest(post: BackendPost): BloodRequest | undefined {
  if (!post.blood_request && post.type !== 'BLOOD_REQUEST') return undefined
  const fields: Partial<BloodRequest> = readFields(post, BLOOD_REQUEST_PATHS)
  const numbers = fields.contact_numbers
  return {
    ...fields,
    bag_count: fields.bag_count ?? 1,
    location: fields.location ?? '',
    status: fields.status ?? 'ACTIVE',
    contact: fields.contact ?? (Array.isArray(numbers) ? numbers.join(', ') : undefined),
  }
}

export function toProductRequest(
  post: BackendPost,
  postCategory: string | undefined,
): ProductRequest | undefined {
  if (!post.product_request && post.type !== 'DONATION_REQUEST') return undefined
  const fields: Partial<ProductRequest> = readFields(post, OFFER_PATHS)
  return {
    ...fields,
    quantity: fields.quantity ?? 1,
    price: fields.price ?? 0,
    is_free: fields.is_free ?? true,
    status: fields.status ?? 'ACTIVE',
    type:
      resolveDonationRequestType(post.product_request, post, postCategory) ??
      (postCategory === 'food' ? 'FOOD' : 'PRODUCT'),
  }
}
