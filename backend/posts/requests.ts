/*
 * Turns the fields of a call into the blood request or product offer of a post. New posts go
 * straight through the two readers. Edits arrive under other names, so they are renamed first and
 * then pass through the same readers, which gives them the same checks and defaults.
 */
import type { Call } from '../frame/call'
import type { Fields } from '../frame/forms'
import { HttpError } from '../frame/httpError'
import { findCategory, foodCategories, productCategories } from './categories'
import type { BloodRequest, Post, ProductRequest } from './post'

const bloodGroups = ['A+', 'A-', 'B+', 'B-', 'O+', 'O-', 'AB+', 'AB-'] as const
const urgencies = ['LOW', 'MEDIUM', 'HIGH', 'CRITICAL'] as const

const readLocation = (call: Call) => ({
  location: call.required('location').trim(),
  latitude: call.number('latitude'),
  longitude: call.number('longitude'),
})

/**
 * The bag count becomes a whole number of at least 1: 2.7 gives 2, while 0, -3 or a missing value
 * gives 1.
 */
export function readBloodRequest(call: Call): BloodRequest {
  const group = call.choice('blood_group', bloodGroups)
  if (!group) throw new HttpError(400, 'Please choose a blood group.')
  return {
    ...readLocation(call),
    blood_group: group,
    bag_count: Math.max(1, Math.floor(call.number('bag_count') ?? 1)),
    needed_date: call.text('needed_date'),
    patient_name: call.text('patient_name'),
    hospital_name: call.text('hospital_name'),
    medical_condition: call.text('medical_condition'),
    urgency_level: call.choice('urgency_level', urgencies),
    contact_numbers: call.texts('contact_numbers') ?? [],
    status: 'ACTIVE',
  }
}

export function readProductRequest(call: Call): ProductRequest {
  // Anything but `essentials`, even a missing category, counts as food. This also decides which
  // list `categoryId` is searched in.
  const isFood = call.text('category') !== 'essentials'
  const type = isFood ? 'FOOD' : 'PRODUCT'
  const chosen = findCategory(isFood ? foodCategories : productCategories, call.text('categoryId'))
  const customCategory = call.text('customCategory')
  if (!chosen && !customCategory) throw new HttpError(400, 'Please choose a category.')
  // A category in the person's own words has no record, so it gets id 0 and the slug `others`.
  const { id, name, slug } = chosen ?? { id: 0, name: customCategory ?? '', slug: 'others' }
  // An offer is free unless the call says otherwise, and a free one has price 0 whatever price was
  // sent.
  const isFree = call.flag('is_free') ?? true
  return {
    ...readLocation(call),
    title: call.required('title').trim(),
    description: call.text('content'),
    category: { id, name, slug, type },
    customCategory,
    quantity: call.number('quantity') ?? 1,
    is_free: isFree,
    price: isFree ? 0 : Math.max(0, call.number('price') ?? 0),
    condition: call.choice('condition', ['NEW', 'USED']),
    available_until: call.text('available_until'),
    contact: call.text('contact'),
    status: 'ACTIVE',
  }
}

/** Renames the fields of an edit to those of a new request: the app sends different names. */
function toCreationFields(post: Post, call: Call): Fields {
  const metadata = call.json('categoryMetadata') as Fields
  const { bloodGroup, units, neededDate, patientName, hospitalName, medicalCondition } = metadata
  // The spread comes first so that the renamed fields win over those of the metadata. `category`
  // is the slug of the post itself, as `readProductRequest` uses it to tell food from products. A
  // contact of "a, b" becomes the two entries "a" and "b".
  return {
    ...metadata,
    content: metadata.description ?? call.text('content'),
    category: post.category?.slug,
    blood_group: bloodGroup,
    bag_count: units,
    needed_date: neededDate && `${neededDate}T12:00:00`,
    patient_name: patientName,
    hospital_name: hospitalName,
    medical_condition: medicalCondition,
    urgency_level: String(metadata.urgency ?? '').toUpperCase(),
    contact_numbers: String(metadata.contact ?? '')
      .split(/[,\n]/)
      .map((number) => number.trim()),
  }
}

/** The post's blood request or offer with the changes of an edit. The status stays the same. */
export function readBloodOrProductChanges(
  call: Call,
  post: Post,
): Pick<Post, 'blood_request' | 'product_request'> {
  const { blood_request: blood, product_request: offer } = post
  // An empty object means that there is nothing to change.
  if (!call.has('categoryMetadata') || !(blood || offer)) return {}
  const editCall = call.withFields(toCreationFields(post, call))
  // The readers return `ACTIVE`, so the old status is put back after them; otherwise editing a
  // fulfilled request would reopen it. Apart from the status, the old request is not merged in.
  return {
    ...(blood && { blood_request: { ...readBloodRequest(editCall), status: blood.status } }),
    ...(offer && { product_request: { ...readProductRequest(editCall), status: offer.status } }),
  }
}
