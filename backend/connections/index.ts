/*
 * Serves the routes for following people, listing their connections, suggesting friends, and
 * asking for, accepting and ending friendships. A handler first resolves the person in the path or
 * the input, which turns blocked people away, and then reads or changes the shared relations of
 * the server state. Lists of connections pass one check of the owner's privacy setting before they
 * are paged. A friendship is a single record with a requester, a recipient and an accepted flag,
 * and both ways of accepting it end in the same helper, which also tells the asker.
 */
import type { ApiServer } from '../frame/apiServer'
import type { Call } from '../frame/call'
import { HttpError } from '../frame/httpError'
import { notify } from '../notifications/notices'
import { distanceKm } from '../outside/distance'
import { serializePersonSummary } from '../people/serialize'
import { peopleOf } from '../state/people'
import type { Audience, Person } from '../state/person'
import { type Friendship, relationsOf } from '../state/relations'

/** The person with this id. Answers 404 if they or the viewer have blocked the other. */
function findVisiblePerson(call: Call, id: string): Person {
  const person = peopleOf(call.state).get(id)
  if (relationsOf(call.state).areBlocked(call.viewer?.id, person.id))
    throw new HttpError(404, 'This person is not available.')
  return person
}

/**
 * Used where an action needs two different people. The comparison is by identity, so it relies on
 * the lookup and call.me giving the same object for one person.
 */
function findOtherPerson(call: Call, id: string): Person {
  const person = findVisiblePerson(call, id)
  if (person === call.me) throw new HttpError(400, 'This is you.')
  return person
}

/**
 * Pages first and serializes afterwards, so the work is done just for the people on the requested
 * page.
 */
const paginatePeople = (call: Call, people: Person[]) =>
  call.paginate(people).map((person) => serializePersonSummary(call.state, person, call.viewer))

/** A person's friends, followers or followed people, if that person shows them to the viewer. */
function listConnections(call: Call, owner: Person, audience: Audience, connectionIds: number[]) {
  const { state, me } = call
  const relations = relationsOf(state)
  // Owners see their own lists whatever the setting. For others, a setting that is neither
  // EVERYONE nor FRIENDS ends in the 403 below.
  const maySeeList =
    owner === me ||
    audience === 'EVERYONE' ||
    (audience === 'FRIENDS' && relations.areFriends(owner.id, me.id))
  if (!maySeeList) throw new HttpError(403, 'This person does not show this list.')
  // People in a block with the viewer are dropped before paging, so they leave no gaps in a page.
  const visibleIds = connectionIds.filter((id) => !relations.areBlocked(id, me.id))
  return paginatePeople(
    call,
    visibleIds.map((id) => peopleOf(state).get(id)),
  )
}

/** Friend suggestions: nearest first if a location was sent, else most mutual friends first. */
function suggestFriends(call: Call): Person[] {
  const { state, me } = call
  const relations = relationsOf(state)
  // Leaves out people the viewer already follows and people with a friendship record in either
  // state, so a request that is still open also removes its two sides from each other's
  // suggestions.
  const candidates = peopleOf(state).where(
    (person) =>
      person !== me &&
      person.isProfileComplete &&
      person.allow_friend_requests === 'EVERYONE' &&
      !relations.follows(me.id, person.id) &&
      !relations.friendshipOf(me.id, person.id) &&
      !relations.areBlocked(me.id, person.id),
  )
  const [lat, lon] = [call.number('latitude'), call.number('longitude')]
  const ownFriendIds = new Set(relations.friendIdsOf(me.id))
  const rank = (person: Person) => {
    // Both coordinates are needed; with one missing, mutual friends decide. The count is negated
    // because the sort is ascending: five mutual friends give -5, which comes before -2.
    if (lat === undefined || lon === undefined)
      return -relations.friendIdsOf(person.id).filter((id) => ownFriendIds.has(id)).length
    const { latitude, longitude } = person
    // People without a location go last. Two of them compare as Infinity - Infinity, which is NaN,
    // and sort treats that as equal.
    if (latitude === undefined || longitude === undefined) return Infinity
    return distanceKm({ lat, lon }, { lat: latitude, lon: longitude })
  }
  // Ranks are worked out once per person, not again in each comparison of the sort.
  const ranked = candidates.map((person) => ({ person, rank: rank(person) }))
  return ranked.sort((a, b) => a.rank - b.rank).map(({ person }) => person)
}

export function register(server: ApiServer) {
  server.post('/users/:id/follow', (call) => {
    relationsOf(call.state).follow(call.me.id, findOtherPerson(call, call.param('id')).id)
  })
  server.delete('/users/:id/follow', (call) => {
    relationsOf(call.state).unfollow(call.me.id, findOtherPerson(call, call.param('id')).id)
  })
  server.get('/users/:id/followers', (call) => {
    const person = findVisiblePerson(call, call.param('id'))
    const followerIds = relationsOf(call.state).followerIdsOf(person.id)
    return listConnections(call, person, person.who_can_see_followers, followerIds)
  })
  server.get('/users/:id/following', (call) => {
    const person = findVisiblePerson(call, call.param('id'))
    const followedIds = relationsOf(call.state).followedIdsOf(person.id)
    return listConnections(call, person, person.who_can_see_following, followedIds)
  })
  server.get('/users/suggestions', (call) => paginatePeople(call, suggestFriends(call)))

  registerFriendshipRoutes(server)
}

function registerFriendshipRoutes(server: ApiServer) {
  server.get('/friendships/friends', (call) => {
    // A missing or empty userId means the viewer's own friends.
    const person = findVisiblePerson(call, call.text('userId') || call.me.user_id)
    const friendIds = relationsOf(call.state).friendIdsOf(person.id)
    return listConnections(call, person, person.who_can_see_friends, friendIds)
  })
  server.get('/friendships/suggestions', (call) => paginatePeople(call, suggestFriends(call)))
  // Lists the open requests that others sent to the viewer, not the ones the viewer sent.
  server.get('/friendships/requests', ({ state, me }) =>
    relationsOf(state)
      .friendships.newestFirst()
      .filter(({ recipient: asked, accepted }) => asked === me.id && !accepted)
      .map(({ requester: asker }) => serializePersonSummary(state, peopleOf(state).get(asker), me)),
  )

  server.post('/friendships/request', (call) => {
    const { state, me } = call
    const relations = relationsOf(state)
    const person = findOtherPerson(call, call.required('userId'))
    const existing = relations.friendshipOf(me.id, person.id)
    // If the other person asked first, asking back counts as accepting. This comes before the
    // check of their setting, so someone who takes no requests can still be accepted after asking.
    if (existing?.requester === person.id && !existing.accepted) {
      acceptFriendRequest(call, existing)
      return { friendship_id: existing.id }
    }
    // What remains here is the viewer's own open request or a friendship already accepted,
    // whichever side began it.
    if (existing) throw new HttpError(409, 'You have asked this person already.')
    if (person.allow_friend_requests === 'NO_ONE')
      throw new HttpError(403, 'This person takes no friend requests.')
    const { id } = relations.requestFriendship(me.id, person.id)
    notify(state, person, { type: 'FRIEND_REQUEST', actor: me.id, friendship_id: id })
    return { friendship_id: id }
  })

  server.patch('/friendships/accept', (call) => {
    const friendship = relationsOf(call.state).friendships.get(call.required('friendshipId'))
    if (friendship.recipient !== call.me.id)
      throw new HttpError(403, 'Only the person who was asked can accept this request.')
    // Accepting a second time succeeds but changes nothing and sends no second notice.
    if (!friendship.accepted) acceptFriendRequest(call, friendship)
  })

  // Either side may remove the record, accepted or not, so this one route declines a request,
  // withdraws it or ends a friendship.
  server.delete('/friendships/:id', (call) => {
    const { friendships } = relationsOf(call.state)
    const friendship = friendships.get(call.param('id'))
    if (![friendship.requester, friendship.recipient].includes(call.me.id))
      throw new HttpError(403, 'This is not your friendship.')
    friendships.remove(friendship)
  })
}

/**
 * Expects the caller to have checked that the viewer is the recipient and that the request is
 * still open. The notice goes to the requester, with the viewer as its actor.
 */
function acceptFriendRequest({ state, me }: Call, friendship: Friendship) {
  relationsOf(state).accept(friendship)
  const notice = { actor: me.id, friendship_id: friendship.id }
  const asker = peopleOf(state).get(friendship.requester)
  notify(state, asker, { type: 'FRIEND_REQUEST_ACCEPTED', ...notice })
}
