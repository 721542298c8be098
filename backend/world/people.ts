import { Records } from '../frame/records'
import { seedPeople } from './seedPeople'
import { worldPart } from './world'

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
  /** A salted mark of the password, never the password. */
  password: string
  appLock?: { passcode: string; updatedAt: string }
  /** A sign-in on a further device waits until a trusted one says yes. */
  approve_new_devices: boolean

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

  /** Relations and posts that are only counted, on top of those this world really holds. */
  extra: { followers: number; following: number; friends: number; posts: number }
}

export const peopleOf = worldPart((world) => {
  const people = new Records<Person>('person', (person) => [person.user_id, person.username])
  for (const person of seedPeople(world)) people.add(person)
  return people
})
