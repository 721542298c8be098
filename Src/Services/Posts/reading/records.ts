import type { FriendshipStatus, Id } from '@/Core/types'

export type PostTemplateType =
  'default' | 'classic' | 'modern' | 'backgroundPost' | 'feels' | 'flick'

export type ReactionType = 'LIKE' | 'LOVE' | 'CARE' | 'HAHA' | 'WOW' | 'SAD' | 'ANGRY'

export type DonationRequestType = 'FOOD' | 'PRODUCT'

/**
 * A post as the server sends it, in one of several shapes. Map it to a `FeedItem`, or read it by
 * the paths in postFields.ts.
 */
export type BackendPost = Readonly<Record<string, unknown>>

/** The app's record of a post, used by all lists and rendered by the post card. */
export interface FeedItem {
  id: Id
  post_id?: Id
  /** ISO time in UTC. `postAge` turns it into "5 minutes ago" when it is rendered. */
  createdAt?: string
  /** The age as text, in records that older app versions stored without `createdAt`. */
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
  /** The user id of a person. If `is_page`, this can be the page's id instead. */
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
  /** Normally a `ReactionType`; one that this app version does not know keeps the server's name. */
  type: string
  count: number
}

/** The server's response to a reaction to a post, a photo or a comment. */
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
  /** The size of this photo or video, if the server sends it. */
  meta?: PrimaryMediaMeta
  _count?: { likes?: number; comments?: number }
  is_liked?: boolean
  /** Set once the viewer reacts on this phone: the server does not send it for single photos. */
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
