/*
 * Keeps the follows, friendships and blocks between people and derives from them what a viewer is
 * told about a person. Follows and blocks have a direction, while a friendship counts for both
 * sides once it is accepted. Accepting and blocking change several of these at once, so callers
 * should use the methods and not edit the friendship records themselves.
 */
import { Records } from '../frame/records'
import type { Person } from './person'
import { seedRelations } from './seedRelations'
import { worldPart } from './world'

/**
 * One record serves as both the request and the friendship. `accepted` tells them apart, and
 * `asker` and `asked` keep their places after it is accepted.
 */
export type Friendship = {
  id: number
  asker: number
  asked: number
  accepted: boolean
}

type FriendshipStatus = 'none' | 'pending_sent' | 'pending_received' | 'friends'

/** Who follows whom, who is friends with whom, and who has blocked whom, by `id` of the people. */
export class Relations {
  readonly friendships = new Records<Friendship>('request')
  private readonly following = new Map<number, Set<number>>()
  /**
   * Mirrors `following` from the other side, so that followers are found without a search. Each
   * change must be made in both maps.
   */
  private readonly followers = new Map<number, Set<number>>()
  private readonly blocks = new Set<string>()

  follow(follower: number, followed: number) {
    // Nobody can follow themselves. Following someone twice has no effect, because the entries are
    // sets.
    if (follower === followed) return
    setOf(this.following, follower).add(followed)
    setOf(this.followers, followed).add(follower)
  }

  unfollow(follower: number, followed: number) {
    setOf(this.following, follower).delete(followed)
    setOf(this.followers, followed).delete(follower)
  }

  follows(follower: number, followed: number) {
    return this.following.get(follower)?.has(followed) ?? false
  }

  followedBy(person: number): number[] {
    // Returns a copy, so a caller can unfollow people while going through the list.
    return [...(this.following.get(person) ?? [])]
  }

  followersOf(person: number): number[] {
    return [...(this.followers.get(person) ?? [])]
  }

  /**
   * Finds the record whichever of the two asked, and also when it is still pending.
   */
  friendshipOf(one: number, other: number) {
    return this.friendships.first(
      ({ asker, asked }) =>
        (asker === one && asked === other) || (asker === other && asked === one),
    )
  }

  areFriends(one: number, other: number) {
    return this.friendshipOf(one, other)?.accepted ?? false
  }

  friendsOf(person: number): number[] {
    return this.friendships
      .where(({ asker, asked, accepted }) => accepted && (asker === person || asked === person))
      .map(({ asker, asked }) => (asker === person ? asked : asker))
  }

  /**
   * Expects that the two have no record yet, because `friendshipOf` returns only the first one
   * that it finds.
   */
  ask(asker: number, asked: number): Friendship {
    const id = this.friendships.newId()
    return this.friendships.add({ id, asker, asked, accepted: false })
  }

  /** Accepts a friend request. The two people also follow each other then. */
  accept(friendship: Friendship) {
    friendship.accepted = true
    this.follow(friendship.asker, friendship.asked)
    this.follow(friendship.asked, friendship.asker)
  }

  /**
   * Ends the friendship or open request and the follows in both directions. Unblocking does not
   * bring them back.
   */
  block(blocker: number, blocked: number) {
    const friendship = this.friendshipOf(blocker, blocked)
    if (friendship) this.friendships.remove(friendship)
    this.unfollow(blocker, blocked)
    this.unfollow(blocked, blocker)
    // The order gives the direction: "101 102" means that 101 blocked 102. The space keeps pairs
    // such as 1 and 12 apart from 11 and 2.
    this.blocks.add(`${blocker} ${blocked}`)
  }

  unblock(blocker: number, blocked: number) {
    this.blocks.delete(`${blocker} ${blocked}`)
  }

  hasBlocked(blocker: number | undefined, blocked: number | undefined) {
    // An undefined viewer gives a key that `block` never stores, so the answer is false.
    return this.blocks.has(`${blocker} ${blocked}`)
  }

  /** Has either of them blocked the other? */
  areBlocked(one: number | undefined, other: number | undefined) {
    return this.hasBlocked(one, other) || this.hasBlocked(other, one)
  }
}

function setOf(sets: Map<number, Set<number>>, key: number) {
  const set = sets.get(key) ?? new Set()
  // Stores a new set right away, so that what the caller adds to it is kept.
  sets.set(key, set)
  return set
}

export const relationsOf = worldPart(() => {
  const relations = new Relations()
  seedRelations(relations)
  return relations
})

/** The fields of a reply that tell the viewer's relation to a person. */
export function relationFields(
  relations: Relations,
  viewer: Person | undefined,
  person: Person,
): { is_following: boolean; friendship_status: FriendshipStatus; friendship_id?: number } {
  if (!viewer) return { is_following: false, friendship_status: 'none' }
  const is_following = relations.follows(viewer.id, person.id)
  const friendship = relations.friendshipOf(viewer.id, person.id)
  if (!friendship) return { is_following, friendship_status: 'none' }
  // If 101 asked 102, then 101 sees "pending_sent" and 102 sees "pending_received". This is used
  // only while the request is not accepted.
  const asked = friendship.asker === viewer.id ? 'pending_sent' : 'pending_received'
  return {
    is_following,
    friendship_status: friendship.accepted ? 'friends' : asked,
    friendship_id: friendship.id,
  }
}
