import { mayFor, pagesOf } from '../world/pages'
import type { Person } from '../world/person'
import { type World, worldPart } from '../world/world'
import type { Chat, Message, Party, Side } from './chat'
import { Chats } from './chatRecords'
import { seedChats } from './seedChats'

export const chatsOf = worldPart((world) => {
  const chats = new Chats()
  seedChats(world, chats)
  return chats
})

/** The side on which this person may read and write. Their own comes before that of a page. */
export function sideOf(world: World, chat: Chat, person: Person): Side | undefined {
  const sides: Side[] = ['a', 'b']
  return (
    sides.find((side) => chat[side].page === undefined && chat[side].person === person.id) ??
    sides.find((side) => {
      const page = pagesOf(world).pages.find(chat[side].page)
      return page !== undefined && mayFor(world, person, page, 'can_manage_messages')
    })
  )
}

/** Everybody on a side, by number. */
export function peopleOn(world: World, { person, page }: Party): number[] {
  if (page === undefined) return [person]
  const helpers = pagesOf(world).grants.where(
    (grant) =>
      grant.page === page &&
      grant.status === 'ACCEPTED' &&
      (grant.rights.full_access || grant.rights.can_manage_messages),
  )
  return [person, ...helpers.map((grant) => grant.person)]
}

export const unreadOf = (messages: Message[], chat: Chat, side: Side) =>
  messages.filter(
    (message) => message.side !== side && !message.deleted_at && message.number > chat.read[side],
  ).length
