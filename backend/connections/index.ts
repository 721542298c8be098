import type { ApiServer } from '../frame/apiServer'
import type { Call } from '../frame/call'
import { Refusal } from '../frame/refusal'
import { notify } from '../notifications/notices'
import { distanceKm } from '../outside/distance'
import { serializeCard } from '../people/serialize'
import { peopleOf } from '../world/people'
import type { Audience, Person } from '../world/person'
import { type Friendship, relationsOf } from '../world/relations'

/** The person with this id. Answers 404 if they or the viewer have blocked the other. */
function visiblePerson(call: Call, id: string): Person {
  const person = peopleOf(call.world).get(id)
  if (relationsOf(call.world).areBlocked(call.viewer?.id, person.id))
    throw new Refusal(404, 'This person is not available.')
  return person
}

function otherPerson(call: Call, id: string): Person {
  const person = visiblePerson(call, id)
  if (person === call.me) throw new Refusal(400, 'This is you.')
  return person
}

const serializeCards = (call: Call, people: Person[]) =>
  call.paginate(people).map((person) => serializeCard(call.world, person, call.viewer))

/** A person's friends, followers or followed people, if that person shows them to the viewer. */
function listConnections(call: Call, owner: Person, audience: Audience, ids: number[]) {
  const { world, me } = call
  const relations = relationsOf(world)
  const maySee =
    owner === me ||
    audience === 'EVERYONE' ||
    (audience === 'FRIENDS' && relations.areFriends(owner.id, me.id))
  if (!maySee) throw new Refusal(403, 'This person does not show this list.')
  const visibleIds = ids.filter((id) => !relations.areBlocked(id, me.id))
  return serializeCards(
    call,
    visibleIds.map((id) => peopleOf(world).get(id)),
  )
}

/** Friend suggestions: nearest first if a location was sent, else most mutual friends first. */
function suggestions(call: Call): Person[] {
  const { world, me } = call
  const relations = relationsOf(world)
  const candidates = peopleOf(world).where(
    (person) =>
      person !== me &&
      person.isProfileComplete &&
      person.allow_friend_requests === 'EVERYONE' &&
      !relations.follows(me.id, person.id) &&
      !relations.friendshipOf(me.id, person.id) &&
      !relations.areBlocked(me.id, person.id),
  )
  const [lat, lon] = [call.number('latitude'), call.number('longitude')]
  const friends = new Set(relations.friendsOf(me.id))
  const rank = (person: Person) => {
    if (lat === undefined || lon === undefined)
      return -relations.friendsOf(person.id).filter((id) => friends.has(id)).length
    const { latitude, longitude } = person
    if (latitude === undefined || longitude === undefined) return Infinity
    return distanceKm({ lat, lon }, { lat: latitude, lon: longitude })
  }
  const ranked = candidates.map((person) => ({ person, rank: rank(person) }))
  return ranked.sort((a, b) => a.rank - b.rank).map(({ person }) => person)
}

export function register(server: ApiServer) {
  server.post('/users/:id/follow', (call) => {
    relationsOf(call.world).follow(call.me.id, otherPerson(call, call.param('id')).id)
  })
  server.delete('/users/:id/follow', (call) => {
    relationsOf(call.world).unfollow(call.me.id, otherPerson(call, call.param('id')).id)
  })
  server.get('/users/:id/followers', (call) => {
    const person = visiblePerson(call, call.param('id'))
    const ids = relationsOf(call.world).followersOf(person.id)
    return listConnections(call, person, person.who_can_see_followers, ids)
  })
  server.get('/users/:id/following', (call) => {
    const person = visiblePerson(call, call.param('id'))
    const ids = relationsOf(call.world).followedBy(person.id)
    return listConnections(call, person, person.who_can_see_following, ids)
  })
  server.get('/users/suggestions', (call) => serializeCards(call, suggestions(call)))

  registerFriendships(server)
}

function registerFriendships(server: ApiServer) {
  server.get('/friendships/friends', (call) => {
    const person = visiblePerson(call, call.text('userId') || call.me.user_id)
    const ids = relationsOf(call.world).friendsOf(person.id)
    return listConnections(call, person, person.who_can_see_friends, ids)
  })
  server.get('/friendships/suggestions', (call) => serializeCards(call, suggestions(call)))
  server.get('/friendships/requests', ({ world, me }) =>
    relationsOf(world)
      .friendships.newestFirst()
      .filter(({ recipient: asked, accepted }) => asked === me.id && !accepted)
      .map(({ requester: asker }) => serializeCard(world, peopleOf(world).get(asker), me)),
  )

  server.post('/friendships/request', (call) => {
    const { world, me } = call
    const relations = relationsOf(world)
    const person = otherPerson(call, call.required('userId'))
    const existing = relations.friendshipOf(me.id, person.id)
    if (existing?.requester === person.id && !existing.accepted) {
      accept(call, existing)
      return { friendship_id: existing.id }
    }
    if (existing) throw new Refusal(409, 'You have asked this person already.')
    if (person.allow_friend_requests === 'NO_ONE')
      throw new Refusal(403, 'This person takes no friend requests.')
    const { id } = relations.requestFriendship(me.id, person.id)
    notify(world, person, { type: 'FRIEND_REQUEST', actor: me.id, friendship_id: id })
    return { friendship_id: id }
  })

  server.patch('/friendships/accept', (call) => {
    const friendship = relationsOf(call.world).friendships.get(call.required('friendshipId'))
    if (friendship.recipient !== call.me.id)
      throw new Refusal(403, 'Only the person who was asked can accept this request.')
    if (!friendship.accepted) accept(call, friendship)
  })

  server.delete('/friendships/:id', (call) => {
    const { friendships } = relationsOf(call.world)
    const friendship = friendships.get(call.param('id'))
    if (![friendship.requester, friendship.recipient].includes(call.me.id))
      throw new Refusal(403, 'This is not your friendship.')
    friendships.remove(friendship)
  })
}

function accept({ world, me }: Call, friendship: Friendship) {
  relationsOf(world).accept(friendship)
  const notice = { actor: me.id, friendship_id: friendship.id }
  const asker = peopleOf(world).get(friendship.requester)
  notify(world, asker, { type: 'FRIEND_REQUEST_ACCEPTED', ...notice })
}
