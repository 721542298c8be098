/** Most records have two ids, a number and a text. Compare ids as strings. */
export type Id = string | number

export type FriendshipStatus = 'none' | 'pending_sent' | 'pending_received' | 'friends'

/** Other names under which the server may send fields of a person. */
interface OtherPersonFields {
  userId?: Id
  user_name?: string
  full_name?: string
  fullName?: string
  firstName?: string
  lastName?: string
  profile_image?: string | null
  photo_url?: string | null
  avatar_url?: string | null
  avatar?: string | null
  isVerified?: boolean
  isPrivate?: boolean
}

/** A person as the server shows them to others. */
interface PersonProfile extends OtherPersonFields {
  id?: number
  user_id?: string
  username?: string
  name?: string
  first_name?: string
  last_name?: string
  /** May be an animated GIF. */
  image?: string | null
  bio?: string
  /** "male", "female" or "others". */
  gender?: string
  /** "A+" to "AB-". */
  blood_group?: string
  date_of_birth?: string
  website?: string
  location?: string
  district?: string
  latitude?: number
  longitude?: number
  created_at?: string
  last_active_at?: string
  /** URLs, or "config:" and the JSON of a cover made of two colours and a text. */
  cover_photos?: string[]
  cover_photo?: string | null
  followers_count?: number
  following_count?: number
  friends_count?: number
  posts_count?: number
  is_verified?: boolean
  is_private_profile?: boolean
  is_private?: boolean
  allow_messages_from?: MessageAudience
  allow_friend_requests?: FriendRequestAudience
  who_can_see_followers?: ListAudience
  who_can_see_following?: ListAudience
  who_can_see_friends?: ListAudience
  is_following?: boolean
  friendship_status?: FriendshipStatus
  friendship_id?: number
}

/** The signed-in person as the server sends them to themselves. */
export interface CurrentUserProfile extends PersonProfile {
  email?: string
  phone_number?: string
  country?: string
  isProfileComplete?: boolean
  feed_filter_categories?: Id[] | null
  app_lock_enabled?: boolean
  app_lock_updated_at?: string
  verification_status?: 'NONE' | 'PENDING' | 'VERIFIED' | 'REJECTED' | 'RESUBMIT'
  verification_subscription_state?:
    | 'NONE'
    | 'PENDING_PAYMENT'
    | 'PENDING_APPROVAL'
    | 'ACTIVE'
    | 'EXPIRED'
  verification_badge_plan?: VerificationPlan | null
  verification_badge_expires_at?: string | null
  verification_lifetime_enabled?: boolean
  verification_notes?: string | null
  national_id_front?: string | null
  national_id_back?: string | null
}

export type VerificationPlan = 'MONTHLY' | 'YEARLY'

/** A person in a list of followers, friends, requests or suggestions. */
export interface ConnectionUser extends Omit<PersonProfile, 'is_following' | 'friendship_status'> {
  is_following: boolean
  friendship_status: FriendshipStatus
  is_friend?: boolean
  isFriend?: boolean
  friendshipStatus?: string
  friendshipId?: Id
  user?: PersonProfile
  connected?: {
    is_following?: boolean
    is_friend?: boolean
    isFriend?: boolean
    friendship_status?: string
    friendshipStatus?: string
  }
}

export type MessageAudience = 'EVERYONE' | 'FRIENDS_ONLY' | 'NO_ONE'
type FriendRequestAudience = 'EVERYONE' | 'NO_ONE'
type ListAudience = 'EVERYONE' | 'FRIENDS' | 'ONLY_ME'

/** What a person may do for a page. Full access includes the other three. */
export interface PagePermissions {
  full_access: boolean
  can_manage_messages: boolean
  can_create_posts: boolean
  can_manage_comments: boolean
}

export interface PageRecord {
  id: number
  page_id: string
  username: string
  name: string
  category: string
  image?: string | null
  bio?: string
  website?: string
  location?: string
  address?: string
  latitude?: number
  longitude?: number
  cover_photos?: string[]
  created_at?: string
  social_links?: { platform: string; url: string }[]
  followers_count?: number
  followersCount?: number
  likes_count?: number
  posts_count?: number
  is_verified?: boolean
  isFollowing?: boolean
  isOwner?: boolean
  /** The server may send the owner's id in any of these three fields. */
  ownerUserId?: string
  owner?: { user_id?: string }
  ownerId?: number
  currentUserAccess?: PagePermissions
  wallet_balance?: number
}

/** One person's access to a page. */
export interface PageAccessGrant extends PagePermissions {
  id: number
  user: { user_id: string; name: string; image?: string | null }
  invitedByUser?: { name: string }
  status: 'PENDING' | 'ACCEPTED' | 'REJECTED'
}

/** The strength of each beauty effect, from 0 to 100. */
export interface FeelsBeautySettings {
  smooth: number
  tone: number
  warmth: number
  brighten: number
  definition: number
  contour: number
}

/** The filters and effects of a short video, as the server stores them. */
export interface FeelsEffectConfig {
  filterKey: string
  faceFilterKey: string
  beautyEnabled: boolean
  beautySettings: FeelsBeautySettings
}

export type LoginApprovalStatus = 'PENDING' | 'APPROVED' | 'DENIED' | 'EXPIRED'

/** The response to a sign-in that needs approval, usually on another device of the account. */
export interface LoginApprovalChallenge {
  requiresApproval: true
  requestToken: string
  approvalStatus?: LoginApprovalStatus
  message?: string
  deviceName?: string
  expiresAt?: string
}

/** A sign-in request, to be sent again once it is approved. It may hold a password. */
export interface SignInRequest {
  /** The path, without the server's origin. */
  endpoint: string
  payload: Record<string, string>
}
