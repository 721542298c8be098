import { Records } from '../frame/records'
import type { Person } from './person'
import { seedRelations } from './seedRelations'
import { defineData } from './serverState'

export type Friendship = {
  id: number
  requester: number
  recipient: number
  accepted: boolean
}

type FriendshipStatus = 'none' | 'pending_sent' | 'pending_received' | 'friends'

/** Who follows whom, who is friends with whom, and who has blocked whom, by `id` of the people. */
export class Relations {
  readonly friendships = new Records<Friendship>('request')
  private readonly following = new Map<number, Set<number>>()
  private readonly followers = new Map<number, Set<number>>()
  private readonly blocks = new Set<string>()

  follow(follower: number, followed: number) {
    if (follower === followed) return
    getOrCreateSet(this.following, follower).add(followed)
    getOrCreateSet(this.followers, followed).add(follower)
  }

  unfollow(follower: number, followed: number) {
    getOrCreateSet(this.following, follower).delete(followed)
    getOrCreateSet(this.followers, followed).delete(follower)
  }

  follows(follower: number, followed: number) {
    return this.following.get(follower)?.has(followed) ?? false
  }

  followedIdsOf(person: number): number[] {
    return [...(this.following.get(person) ?? [])]
  }

  followerIdsOf(person: number): number[] {
    return [...(this.followers.get(person) ?? [])]
  }

  friendshipOf(a: number, b: number) {
    return this.friendships.findFirst(
      ({ requester, recipient }) =>
        (requester === a && recipient === b) || (requester === b && recipient === a),
    )
  }

  areFriends(a: number, b: number) {
    return this.friendshipOf(a, b)?.accepted ?? false
  }

  friendIdsOf(person: number): number[] {
    return this.friendships
      .where(
        ({ requester, recipient, accepted }) =>
          accepted && (requester === person || recipient === person),
      )
      .map(({ requester, recipient }) => (requester === person ? recipient : requester))
  }

  requestFriendship(requester: number, recipient: number): Friendship {
    const id = this.friendships.newId()
    return this.friendships.add({ id, requester, recipient, accepted: false })
  }

  /** Accepts a friend request. The two people also follow each other then. */
  accept(friendship: Friendship) {
    friendship.accepted = true
    this.follow(friendship.requester, friendship.recipient)
    this.follow(friendship.recipient, friendship.requester)
  }

  block(blocker: number, blocked: number) {
    const friendship = this.friendshipOf(blocker, blocked)
    if (friendship) this.friendships.remove(friendship)
    this.unfollow(blocker, blocked)
    this.unfollow(blocked, blocker)
    this.blocks.add(`${blocker} ${blocked}`)
  }

  unblock(blocker: number, blocked: number) {
    this.blocks.delete(`${blocker} ${blocked}`)
  }

  hasBlocked(blocker: number | undefined, blocked: number | undefined) {
    return this.blocks.has(`${blocker} ${blocked}`)
  }

  /** Has either of them blocked the other? */
  areBlocked(a: number | undefined, b: number | undefined) {
    return this.hasBlocked(a, b) || this.hasBlocked(b, a)
  }
}

function getOrCreateSet(sets: Map<number, Set<number>>, key: number) {
  const set = sets.get(key) ?? new Set()
  sets.set(key, set)
  return set
}

export const relationsOf = defineData(() => {
  const relations = new Relations()
  seedRelations(relations)
  return relations
})

/** The fields of a response that tell the viewer's relation to a person. */
export function relationFields(
  relations: Relations,
  viewer: Person | undefined,
  person: Person,
): { is_following: boolean; friendship_status: FriendshipStatus; friendship_id?: number } {
  if (!viewer) return { is_following: false, friendship_status: 'none' }
  const is_following = relations.follows(viewer.id, person.id)
  const friendship = relations.friendshipOf(viewer.id, person.id)
  if (!friendship) return { is_following, friendship_status: 'none' }
  const pendingStatus = friendship.requester === viewer.id ? 'pending_sent' : 'pending_received'
  return {
    is_following,
    friendship_status: friendship.accepted ? 'friends' : pendingStatus,
    friendship_id: friendship.id,
  }
}
