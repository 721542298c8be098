import type { FriendshipStatus, Id } from '@/Core/types'

export type PostTemplateType =
  'default' | 'classic' | 'modern' | 'backgroundPost' | 'feels' | 'flick'

export type ReactionType = 'LIKE' | 'LOVE' | 'CARE' | 'HAHA' | 'WOW' | 'SAD' | 'ANGRY'

export type DonationRequestType = 'FOOD' | 'PRODUCT'

/**
 * A post as the server sends it. It comes in several shapes, so nothing but the mapper reads its
 * fields, and that by the names in postFields.ts.
 */
export type BackendPost = Readonly<Record<string, unknown>>

/** The one post record of the app. Every list holds it and the post card draws it. */
export interface FeedItem {
  id: Id
  post_id?: Id
  /** ISO time in UTC. Ages are written from it when they are drawn: see postAge. */
  createdAt?: string
  /** The age as it read then, in what earlier versions have stored without `createdAt`. */
  postDate?: string
  visibility?: string
  is_pinned?: boolean
  contestRank?: number
  contestScore?: number
  contestUniqueCommenters?: number
  contestId?: Id
  contest?: FeedContest
  categoryId?: Id
  postTemplateType: PostTemplateType
  /** "blood", "food", "essentials" or any other slug of the server. */
  postCategory?: string
  userDetails: FeedUserDetails
  postDetails: string
  likeCount: string
  commentCount: string
  shareCount: string
  voteCount: string
  viewCount: string
  images?: string[]
  primaryMediaMeta?: PrimaryMediaMeta
  flickData?: FlickData
  feelsData?: FeelsData
  backgroundPostData?: BackgroundPostData
  is_liked: boolean
  is_contest_voted?: boolean
  is_following: boolean
  friendship_status?: FriendshipStatus
  reaction_counts?: ReactionCount[]
  reaction_type?: string | null
  music?: FeedMusic
  originalPost?: SharedPostSummary
  is_18_plus?: boolean
  isSponsored?: boolean
  sponsoredMeta?: SponsoredMeta
  moderation_status?: string
  content_removal_reason?: string
  blood_request?: BloodRequest
  product_request?: ProductRequest
  media?: PostMedia[]
}

export interface FeedUserDetails {
  image?: string
  name: string
  /** The author's user id. On a page's post the page's id: check `is_page` before using it. */
  userId?: Id
  pageId?: Id
  is_page?: boolean
  is_verified?: boolean
  is_private_profile?: boolean
}

export interface FeedContest {
  id: string
  title: string
  type?: string
  coverImage?: string
  status?: string
  endDate?: string
  allowedTypes?: string
}

export interface PrimaryMediaMeta {
  width: number
  height: number
  aspectRatio: number
}

export interface FlickData {
  frontImage: string
  backImage: string
}

export interface FeelsData {
  videoUrl: string
  videoThumbnail?: string
  videoTitle: string
  id: Id
  thumbnailMeta?: PrimaryMediaMeta
}

export interface BackgroundPostData {
  backgroundColor: string
  textColor: string
}

export interface ReactionCount {
  /** Normally a ReactionType; a kind that this version does not know stays as the server sent it. */
  type: string
  count: number
}

/** How the server answers a reaction to a post, a photo or a comment. */
export interface ReactionResult {
  liked: boolean
  reactionType: string | null
  reactionCounts?: ReactionCount[]
  reaction_counts?: ReactionCount[]
  likeCount?: number
}

export interface FeedMusic {
  id?: Id
  musicKey?: Id
  title?: string
  audioUrl?: string
  status?: string
  duration?: number
  isOriginalAudio?: boolean
  thumbnail?: string
  owner?: { userId?: Id; name?: string; image?: string; is_verified?: boolean }
}

export interface PostMedia {
  id?: Id
  media_type?: 'PHOTO' | 'VIDEO' | 'photo' | 'video'
  media_url: string
  thumbnail_url?: string
  caption?: string
  /** Its own size, where the server knows it. */
  meta?: PrimaryMediaMeta
  _count?: { likes?: number; comments?: number }
  is_liked?: boolean
  /** Known once the viewer has reacted from this phone: the server does not tell. */
  reaction_type?: string | null
  reaction_counts?: ReactionCount[]
}

export type SharedPostSummary = Pick<
  FeedItem,
  | 'id'
  | 'postDetails'
  | 'backgroundPostData'
  | 'userDetails'
  | 'images'
  | 'primaryMediaMeta'
  | 'postTemplateType'
  | 'flickData'
  | 'feelsData'
  | 'is_18_plus'
>

export interface SponsoredMeta {
  campaignId?: Id
  campaignStatus?: string
  ctaKey?: string
  ctaLabel?: string | null
  ctaUrl?: string
  goalLabel?: string
  targetSummary?: string
}

export interface BloodRequest {
  blood_group?: string
  bag_count: number
  needed_date?: string
  location: string
  hospital_name?: string
  patient_name?: string
  medical_condition?: string
  status: string
  urgency_level?: string
  contact_numbers?: string[]
  contact?: string
  notes?: string
  latitude?: number
  longitude?: number
}

export interface ProductRequest {
  title?: string
  categoryId?: Id
  category?: string
  customCategory?: string
  description?: string
  contact?: string
  quantity: number
  price: number
  is_free: boolean
  condition?: string
  available_until?: string
  location?: string
  latitude?: number
  longitude?: number
  status: string
  type: DonationRequestType
}
