/*
 * Turns a person's record into the shapes that responses use: a public record, the same with
 * private fields for the person themselves, and a short summary for lists. The shapes build on
 * each other, as `serializeMe` extends `serializePerson`. Counts and relation fields are not
 * stored on the record but worked out for each response, the relations from the viewer's side.
 */
import type { Audience, Person } from '../state/person'
import { relationFields, relationsOf } from '../state/relations'
import type { ServerState } from '../state/serverState'

/** The real counts, and what sample people have in addition (`extraCounts`). */
function countsOf(state: ServerState, person: Person) {
  // With 120 extra followers and 3 real ones, `followers_count` is 123. Posts are counted through
  // `state.services`, so this code does not import the posts code.
  const relations = relationsOf(state)
  const { extraCounts, id } = person
  return {
    followers_count: extraCounts.followers + relations.followerIdsOf(id).length,
    following_count: extraCounts.following + relations.followedIdsOf(id).length,
    friends_count: extraCounts.friends + relations.friendIdsOf(id).length,
    posts_count: extraCounts.posts + state.services.countPosts(state, { person: id }),
  }
}

/** A person's full public record. */
export function serializePerson(state: ServerState, person: Person, viewer: Person | undefined) {
  // Fields are listed one by one, so a new field of `Person` stays out of responses until it is
  // added here. `cover_photo` repeats the first cover and is undefined when there is none;
  // `is_private` repeats `is_private_profile`.
  return {
    id: person.id,
    user_id: person.user_id,
    username: person.username,
    name: person.name,
    first_name: person.first_name,
    last_name: person.last_name,
    image: person.image,
    bio: person.bio,
    gender: person.gender,
    blood_group: person.blood_group,
    date_of_birth: person.date_of_birth,
    website: person.website,
    location: person.location,
    district: person.district,
    latitude: person.latitude,
    longitude: person.longitude,
    cover_photos: person.cover_photos,
    cover_photo: person.cover_photos[0],
    created_at: person.created_at,
    is_verified: person.is_verified,
    last_active_at: person.last_active_at,
    is_private_profile: person.is_private_profile,
    is_private: person.is_private_profile,
    allow_messages_from: person.allow_messages_from,
    allow_friend_requests: person.allow_friend_requests,
    who_can_see_followers: person.who_can_see_followers,
    who_can_see_following: person.who_can_see_following,
    who_can_see_friends: person.who_can_see_friends,
    ...countsOf(state, person),
    ...relationFields(relationsOf(state), viewer, person),
  }
}

/** `serializePerson` with the private fields, for the person themselves. */
export const serializeMe = (state: ServerState, person: Person) => ({
  ...serializePerson(state, person, person),
  email: person.email,
  phone_number: person.phone_number,
  country: person.country,
  isProfileComplete: person.isProfileComplete,
  feed_filter_categories: person.feed_filter_categories,
  ...serializeAppLock(person),
  verification_status: person.verification_status,
  verification_subscription_state: person.verification_subscription_state,
  verification_badge_plan: person.verification_badge_plan,
  verification_badge_expires_at: person.verification_badge_expires_at,
  verification_lifetime_enabled: person.verification_lifetime_enabled,
  verification_notes: person.verification_notes,
  national_id_front: person.national_id_front,
  national_id_back: person.national_id_back,
})

/**
 * Reports only whether a lock exists and when it was set. The hashed passcode stays on the server.
 */
export const serializeAppLock = ({ appLock }: Person) => ({
  app_lock_enabled: appLock !== undefined,
  app_lock_updated_at: appLock?.updatedAt,
})

/** The follower and friend counts that the person's privacy settings let the viewer see. */
function visibleCounts(state: ServerState, person: Person, viewer: Person | undefined) {
  const { followers_count, friends_count } = countsOf(state, person)
  const relations = relationsOf(state)
  // Guests have no relations and get false here. Following the person or being their friend is
  // enough, as is being the person.
  const maySeePrivateProfile =
    viewer !== undefined &&
    (viewer === person ||
      relations.follows(viewer.id, person.id) ||
      relations.areFriends(viewer.id, person.id))
  // The person sees their own counts whatever the setting. `ONLY_ME` hides a count from everybody
  // else, friends included. Otherwise a private profile shows it to a follower but not to a
  // stranger.
  const isShown = (audience: Audience) =>
    viewer === person ||
    (audience !== 'ONLY_ME' && (maySeePrivateProfile || !person.is_private_profile))
  // Spreading false adds nothing, so a hidden count is absent from the record. Clients can tell
  // that apart from a count of 0.
  return {
    ...(isShown(person.who_can_see_followers) && { followers_count }),
    ...(isShown(person.who_can_see_friends) && { friends_count }),
  }
}

/** A person's record in lists. */
export function serializePersonSummary(
  state: ServerState,
  person: Person,
  viewer: Person | undefined,
) {
  // Takes its counts from `visibleCounts`, so the privacy settings apply here, and it has neither
  // following nor post counts.
  return {
    id: person.id,
    user_id: person.user_id,
    name: person.name,
    username: person.username,
    image: person.image,
    location: person.location,
    is_verified: person.is_verified,
    ...visibleCounts(state, person, viewer),
    allow_friend_requests: person.allow_friend_requests,
    ...relationFields(relationsOf(state), viewer, person),
  }
}
