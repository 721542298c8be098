export type Audience = 'EVERYONE' | 'FRIENDS' | 'ONLY_ME'

export type Person = {
  id: number
  user_id: string
  username: string
  name: string
  first_name: string
  last_name: string
  image?: string
  bio?: string
  gender?: string
  blood_group?: string
  date_of_birth?: string
  website?: string
  location?: string
  district?: string
  latitude?: number
  longitude?: number
  cover_photos: string[]
  created_at: string
  is_verified: boolean
  last_active_at: string

  is_private_profile: boolean
  allow_messages_from: 'EVERYONE' | 'FRIENDS_ONLY' | 'NO_ONE'
  allow_friend_requests: 'EVERYONE' | 'NO_ONE'
  who_can_see_followers: Audience
  who_can_see_following: Audience
  who_can_see_friends: Audience
  feed_filter_categories: string[]

  email?: string
  phone_number?: string
  country: string
  isProfileComplete: boolean
  /** A salted hash. */
  password: string
  appLock?: { passcode: string; updatedAt: string }
  /** Whether sign-ins on new devices need approval on a trusted device, if the person has one. */
  approve_new_devices: boolean
  online: boolean

  verification_status: 'NONE' | 'PENDING' | 'VERIFIED' | 'REJECTED' | 'RESUBMIT'
  verification_subscription_state:
    | 'NONE'
    | 'PENDING_PAYMENT'
    | 'PENDING_APPROVAL'
    | 'ACTIVE'
    | 'EXPIRED'
  verification_badge_plan?: 'MONTHLY' | 'YEARLY'
  verification_badge_expires_at?: string
  verification_lifetime_enabled: boolean
  verification_notes?: string
  national_id_front?: string
  national_id_back?: string

  /** The staff's sanctions on the person's earnings. */
  isWarned: boolean
  isRestricted: boolean
  restrictionReason?: string

  /** Added to the real counts: sample people can show large numbers without as many records. */
  extraCounts: { followers: number; following: number; friends: number; posts: number }
}

export type NewPersonFields = Partial<Person> & Pick<Person, 'id' | 'username' | 'name'>

export function splitName(name: string) {
  const [first_name = '', ...rest] = name.trim().split(/\s+/)
  return { name: name.trim(), first_name, last_name: rest.join(' ') }
}

/** Fills in defaults for what `fields` leaves out. */
export const newPerson = (fields: NewPersonFields, now: string): Person => ({
  user_id: `u-${fields.id}`,
  cover_photos: [],
  created_at: now,
  last_active_at: now,
  is_verified: false,
  is_private_profile: false,
  allow_messages_from: 'EVERYONE',
  allow_friend_requests: 'EVERYONE',
  who_can_see_followers: 'EVERYONE',
  who_can_see_following: 'EVERYONE',
  who_can_see_friends: 'EVERYONE',
  feed_filter_categories: [],
  country: 'BD',
  isProfileComplete: true,
  password: '',
  approve_new_devices: false,
  online: false,
  verification_status: 'NONE',
  verification_subscription_state: 'NONE',
  verification_lifetime_enabled: false,
  isWarned: false,
  isRestricted: false,
  extraCounts: { followers: 0, following: 0, friends: 0, posts: 0 },
  ...fields,
  ...splitName(fields.name),
})
