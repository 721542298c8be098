/*
 * Builds complete people from short sketches and makes the sample people of a new world. The
 * sketches give what is special about a person, and `newPerson` fills in the rest.
 */
import type { Person } from './people'
import { hashSecret } from './secrets'
import type { World } from './world'

type Sketch = Partial<Person> & Pick<Person, 'id' | 'username' | 'name'>

export function newPerson(sketch: Sketch, now: string): Person {
  // "Nabila Karim" becomes "Nabila" and "Karim". A name of one word leaves the last name empty.
  const [first, ...rest] = sketch.name.split(' ')
  // The sketch is spread last, so its fields win: "u-nabila" replaces the default "u-101". The
  // lists and counts are created anew for each person and never shared.
  return {
    user_id: `u-${sketch.id}`,
    first_name: first ?? '',
    last_name: rest.join(' '),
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
    verification_status: 'NONE',
    verification_subscription_state: 'NONE',
    verification_lifetime_enabled: false,
    extra: { followers: 0, following: 0, friends: 0, posts: 0 },
    ...sketch,
  }
}

export function seedPeople(world: World): Person[] {
  // Hashed once, so the sample people share one password mark.
  const password = hashSecret('tarnivel1')
  const sketches: Sketch[] = [
    { id: 101, user_id: 'u-nabila', username: 'nabila.k', name: 'Nabila Karim' },
    { id: 102, user_id: 'u-tanvir', username: 'tanvir.h', name: 'Tanvir Hossain' },
  ]
  return sketches.map((sketch) => newPerson({ password, ...sketch }, world.ago({ days: 400 })))
}
