import type { Size } from '../media/sizes'
import type { Category } from './categories'
import { Reactions } from './reactions'

type Visibility = 'PUBLIC' | 'FRIENDS' | 'PRIVATE'
export const visibilities = ['PUBLIC', 'FRIENDS', 'PRIVATE'] as const

export const postTypes = [
  'NORMAL',
  'FLICK_THE_MOMENT',
  'BLOOD_REQUEST',
  'DONATION_REQUEST',
] as const
export type PostType = (typeof postTypes)[number]

export const layouts = ['classic', 'modern', 'background'] as const
export type Layout = (typeof layouts)[number]

export type PostMedia = Size & {
  id: number
  kind: 'PHOTO' | 'VIDEO'
  url: string
  thumbnailUrl?: string
  caption: string
  reactions: Reactions
}

export type BloodRequest = {
  blood_group: string
  bag_count: number
  needed_date?: string
  location: string
  latitude?: number
  longitude?: number
  patient_name?: string
  hospital_name?: string
  medical_condition?: string
  urgency_level?: 'LOW' | 'MEDIUM' | 'HIGH' | 'CRITICAL'
  contact_numbers: string[]
  notes?: string
  status: 'ACTIVE' | 'FULFILLED'
}

export type ProductRequest = {
  title: string
  description?: string
  category: { id: number; name: string; slug: string; type: 'FOOD' | 'PRODUCT' }
  customCategory?: string
  quantity: number
  is_free: boolean
  price: number
  condition?: 'NEW' | 'USED'
  available_until?: string
  location: string
  latitude?: number
  longitude?: number
  contact?: string
  status: 'ACTIVE' | 'FULFILLED' | 'CANCELLED'
}

export type Post = {
  id: number
  post_id: string
  created_at: string
  updated_at: string
  type: PostType
  content: string
  layout?: Layout
  category?: Pick<Category, 'id' | 'slug' | 'name'>
  categoryMetadata?: unknown
  visibility: Visibility
  is_pinned: boolean
  is_18_plus: boolean
  /** `id` of the person who wrote it. `page`: `id` of the page if it was posted as one. */
  author: number
  page?: number
  media: PostMedia[]
  media_processing_status: 'READY' | 'PROCESSING' | 'FAILED'
  moderation_status: 'APPROVED' | 'PENDING' | 'REJECTED' | 'DELETED' | 'HIDDEN'
  content_removal_reason?: string
  reactions: Reactions
  shares: number
  views: number
  /** `id` of the post that this one shares. `music`: `id` of the sound of its video. */
  sharedPostId?: number
  music?: number
  blood_request?: BloodRequest
  product_request?: ProductRequest
  /** `id` of the contest that it takes part in. `otherVotes`: votes that are only a number. */
  contest?: string
  voters: Set<number>
  otherVotes: number
}

type NewPostFields = Partial<Post> & Pick<Post, 'id' | 'post_id' | 'author' | 'created_at'>

/** Fills in defaults for what `fields` leaves out. `otherVotes`: sample votes without a voter. */
export const newPost = (fields: NewPostFields): Post => ({
  updated_at: fields.created_at,
  type: 'NORMAL',
  content: '',
  visibility: 'PUBLIC',
  is_pinned: false,
  is_18_plus: false,
  media: [],
  media_processing_status: 'READY',
  moderation_status: 'APPROVED',
  reactions: new Reactions(),
  shares: 0,
  views: 0,
  voters: new Set(),
  otherVotes: 0,
  ...fields,
})

/** Notification fields for the post's author. Override `recipient_page_id` for anyone else. */
export const postNoticeFields = ({ post_id, content, page }: Post) => ({
  post: { post_id, content },
  ...(page && { recipient_page_id: page }),
})

export const hasVideo = (post: Post) => post.media.some(({ kind }) => kind === 'VIDEO')
