/*
 * Tracks which people are online and pushes changes to clients over sockets. A connection that
 * joins with its own person's id enters that person's room, and the first one marks them online. A
 * disconnect marks them offline once the room is empty. Both paths go through `setOnline`, which
 * emits to a second room, filled by the clients that watch this person.
 */
import type { ApiServer } from '../frame/apiServer'
import { roomOf } from '../frame/sockets'
import { peopleOf } from '../state/people'
import type { Person } from '../state/person'
import { relationsOf } from '../state/relations'
import type { ServerState } from '../state/serverState'

const serializePresence = (person: Person) => ({
  userId: person.user_id,
  isOnline: person.online,
  lastSeenAt: person.last_active_at,
})

export function setOnline(state: ServerState, person: Person, online: boolean) {
  // A second device joining stops here, so watchers hear only of real changes.
  if (person.online === online) return
  person.online = online
  person.last_active_at = new Date().toISOString()
  const watched = [roomOf.presence(person.id)]
  state.services.emit(watched, 'presence_changed', serializePresence(person), person.id)
}

/** Shows two people as offline to each other, after one has blocked the other. */
export function hidePresence({ services }: ServerState, a: Person, b: Person) {
  const hide = (viewer: Person, hidden: Person) =>
    services.emit([roomOf.person(viewer.id)], 'presence_changed', {
      userId: hidden.user_id,
      isOnline: false,
    })
  hide(a, b)
  hide(b, a)
}

export function registerPresenceEvents(server: ApiServer) {
  const { sockets } = server
  sockets.on('join_user', ({ state, person, join }, userId) => {
    // The id must belong to the connection's own person, or a client could enter somebody else's
    // room.
    if (!person || peopleOf(state).find(String(userId)) !== person) return
    join(roomOf.person(person.id))
    setOnline(state, person, true)
  })
  sockets.onDisconnect((state, person) => {
    // While another tab is still in the room, the person stays online.
    if (sockets.countConnections(roomOf.person(person.id)) === 0) setOnline(state, person, false)
  })

  sockets.on('watch_presence', ({ state, person, join, send }, userId) => {
    const watched = peopleOf(state).find(String(userId))
    if (!person || !watched || relationsOf(state).areBlocked(person.id, watched.id)) return
    join(roomOf.presence(watched.id))
    // The room carries only later changes, so the current state is sent at once.
    send('presence_changed', serializePresence(watched))
  })
  sockets.on('unwatch_presence', ({ state, leave }, userId) => {
    const watched = peopleOf(state).find(String(userId))
    if (watched) leave(roomOf.presence(watched.id))
  })
}
