import { type Draft, isColoured } from './draft'
import type { BloodRequest, FeedItem, FeedUserDetails, ProductRequest } from './records'
import { endOfOffer, type RequestDetails } from './requestDetails'

const wholeAtLeastOne = (text?: string) => Math.max(1, Math.floor(Number(text)) || 1)

const bloodOf = (details: RequestDetails): BloodRequest => ({
  blood_group: details.bloodGroup,
  bag_count: wholeAtLeastOne(details.units),
  needed_date: details.neededDate,
  location: details.location ?? '',
  hospital_name: details.hospitalName,
  patient_name: details.patientName,
  status: 'ACTIVE',
})

const offerOf = (details: RequestDetails, isFood: boolean): ProductRequest => ({
  title: details.title,
  customCategory: details.customCategory,
  quantity: wholeAtLeastOne(details.quantity),
  is_free: details.isFree !== false,
  price: Number(details.price) || 0,
  condition: isFood ? undefined : (details.condition ?? 'USED'),
  available_until: endOfOffer(details),
  location: details.location,
  status: 'ACTIVE',
  type: isFood ? 'FOOD' : 'PRODUCT',
})

/** The post as its card will show it. */
export function previewOf(draft: Draft, author: FeedUserDetails, now = Date.now()): FeedItem {
  const { kind, photos, layout } = draft
  const details = kind === 'post' ? {} : (draft.details[kind] ?? {})
  const images = photos.map(({ address, small }) => small ?? address)
  const hasColour = isColoured(draft)
  const createdAt = new Date(now).toISOString()
  return {
    id: 'preview',
    createdAt,
    postDate: createdAt,
    postTemplateType: hasColour ? 'backgroundPost' : layout,
    postCategory: kind,
    userDetails: author,
    postDetails: kind === 'post' ? draft.text : (details.message ?? ''),
    likeCount: '0',
    commentCount: '0',
    shareCount: '0',
    voteCount: '0',
    viewCount: '0',
    images: images.length ? images : undefined,
    backgroundPostData: hasColour ? draft.colours : undefined,
    is_liked: false,
    is_following: false,
    blood_request: kind === 'blood' ? bloodOf(details) : undefined,
    product_request:
      kind === 'food' || kind === 'essentials' ? offerOf(details, kind === 'food') : undefined,
  }
}
