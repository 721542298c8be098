import type { AnyRecord } from '@/Core/records'
import type { Id } from '@/Core/types'
import { COLOUR } from './postFields'
import { coloursOf } from './postTemplate'
import { first, names, numberOf, textOf, wordOf } from './reading'
import type {
  BloodRequest,
  FeedContest,
  FeedItem,
  FeedUserDetails,
  PostMedia,
  PostTemplateType,
  ProductRequest,
} from './records'

/** What the composer knows of a post that it has just published. */
export interface OptimisticPostInput {
  /** The server's id, once known. */
  postId?: Id | null
  createdAt?: number
  mediaItems?: readonly AnyRecord[]
  caption?: string
  layout?: 'default' | 'classic' | 'modern' | 'background' | 'backgroundPost'
  category?: string
  categoryMetadata?: AnyRecord
  categoryId?: Id
  contestId?: Id
  contest?: FeedContest
  userDetails: Partial<FeedUserDetails>
}

const DRAFT = {
  path: names('path originalPath url uri'),
  thumbnail: names('thumbnailPath thumbnail'),
  kind: names('type mediaType media_type'),
  mime: names('mimeType mime'),
  foodTitle: names('title foodType'),
  essentialsTitle: names('title itemName'),
  category: names('foodCategory foodType itemName customCategory'),
  description: names('description message'),
  availableUntil: names('available_until expiryDate'),
}

const VIDEO_FILE = /\.(mp4|mov|webm|mkv|m4v|3gp|3g2|avi|mpeg|mpg)$/
const IMAGE_FILE = /\.(jpg|jpeg|png|gif|webp|heic|heif|avif)$/

const wordAt = (item: AnyRecord, key: keyof typeof DRAFT) => wordOf(first(item, DRAFT[key]))

export const isVideoDraftMedia = (item: AnyRecord): boolean =>
  wordAt(item, 'kind') === 'video' ||
  wordAt(item, 'mime').startsWith('video/') ||
  VIDEO_FILE.test(wordAt(item, 'path'))

const isImageDraftMedia = (item: AnyRecord) =>
  ['image', 'photo'].includes(wordAt(item, 'kind')) ||
  wordAt(item, 'mime').startsWith('image/') ||
  IMAGE_FILE.test(wordAt(item, 'path'))

function localAddressAt(item: AnyRecord, key: 'path' | 'thumbnail'): string {
  const paths = DRAFT[key].map((name) => textOf(first(item, [name])).trim())
  const path = paths.find(Boolean) ?? ''
  return path.startsWith('/') ? `file://${path}` : path
}

function toPostMedia(item: AnyRecord, id: number): PostMedia {
  const isVideo = isVideoDraftMedia(item)
  const media_url = localAddressAt(item, 'path')
  return {
    id,
    media_type: isVideo ? 'VIDEO' : 'PHOTO',
    media_url,
    thumbnail_url: localAddressAt(item, 'thumbnail') || (isVideo ? media_url : undefined),
    caption: textOf(item.caption),
  }
}

const LAYOUTS: Record<string, PostTemplateType> = {
  classic: 'classic',
  modern: 'modern',
  background: 'backgroundPost',
  backgroundPost: 'backgroundPost',
}

const filled = (value: unknown) => textOf(value).trim() || undefined
const wholeAtLeastOne = (value: unknown) => Math.max(1, Math.floor(numberOf(value)) || 1)
const coordinate = (value: unknown) => (typeof value === 'number' ? value : undefined)

function toBloodRequest(metadata: AnyRecord): BloodRequest | undefined {
  const blood_group = filled(metadata.bloodGroup)
  if (!blood_group) return undefined
  const contact = filled(metadata.contact)
  return {
    blood_group,
    bag_count: wholeAtLeastOne(metadata.units),
    needed_date: filled(metadata.neededDate) ?? new Date().toISOString(),
    location: filled(metadata.location) ?? '',
    hospital_name: filled(metadata.hospitalName),
    patient_name: filled(metadata.patientName),
    medical_condition: filled(metadata.medicalCondition),
    status: 'ACTIVE',
    urgency_level: filled(metadata.urgency),
    contact_numbers: contact ? [contact] : undefined,
    contact,
    notes: filled(metadata.message),
    latitude: coordinate(metadata.latitude),
    longitude: coordinate(metadata.longitude),
  }
}

function toProductRequest(metadata: AnyRecord, isFood: boolean): ProductRequest {
  const price = Math.max(0, numberOf(metadata.price) || 0)
  return {
    title: filled(first(metadata, isFood ? DRAFT.foodTitle : DRAFT.essentialsTitle)),
    category: filled(first(metadata, DRAFT.category)),
    customCategory: filled(metadata.customCategory),
    description: filled(first(metadata, DRAFT.description)),
    contact: filled(metadata.contact),
    quantity: wholeAtLeastOne(metadata.quantity),
    price,
    is_free: metadata.is_free !== false && price === 0,
    condition: isFood ? undefined : filled(metadata.condition),
    available_until: filled(first(metadata, DRAFT.availableUntil)),
    location: filled(metadata.location),
    latitude: coordinate(metadata.latitude),
    longitude: coordinate(metadata.longitude),
    status: 'ACTIVE',
    type: isFood ? 'FOOD' : 'PRODUCT',
  }
}

/** The record of a post from the composer's own data, until the server's copy arrives. */
export function createOptimisticFeedItemFromDraft(input: OptimisticPostInput): FeedItem {
  const { caption = '', category, categoryMetadata: metadata, mediaItems = [] } = input
  const createdAt = input.createdAt ?? Date.now()
  const id = String(input.postId ?? `optimistic-${createdAt}`)

  const media = mediaItems.map(toPostMedia).filter(({ media_url }) => media_url)
  const video = media.find(({ media_type }) => media_type === 'VIDEO')
  const images = mediaItems
    .filter(isImageDraftMedia)
    .map((item) => localAddressAt(item, 'path'))
    .filter(Boolean)
  const hasColour = Boolean(first(metadata, COLOUR.background))
  const postTemplateType = video
    ? 'feels'
    : (LAYOUTS[input.layout ?? ''] ?? (hasColour ? 'backgroundPost' : 'default'))
  const isOffer = category === 'food' || category === 'essentials'

  return {
    id,
    post_id: id,
    optimisticPreview: true,
    optimisticCreatedAt: createdAt,
    createdAt: new Date(createdAt).toISOString(),
    postDate: 'a few seconds ago',
    categoryId: input.categoryId,
    contestId: input.contestId,
    contest: input.contest,
    postTemplateType,
    postCategory: category,
    userDetails: { ...input.userDetails, name: input.userDetails.name ?? 'You' },
    postDetails: caption,
    likeCount: '0',
    commentCount: '0',
    shareCount: '0',
    voteCount: '0',
    viewCount: '0',
    images: images.length ? images : undefined,
    feelsData: video && {
      id,
      videoUrl: video.media_url,
      videoThumbnail: video.thumbnail_url,
      videoTitle: caption,
    },
    backgroundPostData: coloursOf({ categoryMetadata: metadata }, postTemplateType),
    is_liked: false,
    is_following: false,
    moderation_status: 'PENDING',
    blood_request: category === 'blood' && metadata ? toBloodRequest(metadata) : undefined,
    product_request:
      isOffer && metadata ? toProductRequest(metadata, category === 'food') : undefined,
    media,
  }
}
