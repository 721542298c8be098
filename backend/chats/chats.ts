import type { Page } from '../state/page'
import { hasPagePermission, pagesOf } from '../state/pages'
import type { Person } from '../state/person'
import { relationsOf } from '../state/relations'
import { defineData, type ServerState } from '../state/serverState'
import { type Chat, type Message, otherSide, type Party, type Side } from './chat'
import { Chats } from './chatRecords'
import { seedChats } from './seedChats'

export const chatsOf = defineData((state) => {
  const chats = new Chats()
  seedChats(state, chats)
  return chats
})

/**
 * The side on which this person may read and write, if any. If both sides qualify, their own side
 * comes first, then that of their own page, then that of a page whose messages they manage.
 */
export function sideOf(state: ServerState, chat: Chat, person: Person): Side | undefined {
  const sides: Side[] = ['a', 'b']
  const isTheirs = (side: Side) => chat[side].person === person.id
  return (
    sides.find((side) => isTheirs(side) && chat[side].page === undefined) ??
    sides.find(isTheirs) ??
    sides.find((side) => {
      const page = pagesOf(state).pages.find(chat[side].page)
      return page !== undefined && hasPagePermission(state, person, page, 'can_manage_messages')
    })
  )
}

/** The side on which this page takes part, if it does. */
export const sideOfPage = ({ a, b }: Chat, page: Page): Side | undefined =>
  a.page === page.id ? 'a' : b.page === page.id ? 'b' : undefined

const isBetweenPeople = ({ a, b }: Chat) => a.page === undefined && b.page === undefined

/** Whether this side has blocked the chat, or the person on the other side. */
export const isBlockedBy = (state: ServerState, chat: Chat, side: Side) =>
  chat.blockedBy.has(side) ||
  (isBetweenPeople(chat) &&
    relationsOf(state).hasBlocked(chat[side].person, chat[otherSide(side)].person))

/** Unblocks the chat and, between two people, the other person: no other call unblocks people. */
export function unblock(state: ServerState, chat: Chat, side: Side) {
  chat.blockedBy.delete(side)
  if (isBetweenPeople(chat))
    relationsOf(state).unblock(chat[side].person, chat[otherSide(side)].person)
}

/** Whether the chat is more than a request: it was accepted, or the two are friends by now. */
export const isAccepted = (state: ServerState, chat: Chat) =>
  chat.accepted ||
  (isBetweenPeople(chat) && relationsOf(state).areFriends(chat.a.person, chat.b.person))

/** `id`s of the people on one side: for a page, all who may manage its messages. */
export function memberIdsOf(state: ServerState, { person, page }: Party): number[] {
  if (page === undefined) return [person]
  const grants = pagesOf(state).grants.where(
    (grant) =>
      grant.page === page &&
      grant.status === 'ACCEPTED' &&
      (grant.rights.full_access || grant.rights.can_manage_messages),
  )
  return [person, ...grants.map((grant) => grant.person)]
}

export const countUnread = (messages: Message[], chat: Chat, side: Side) =>
  messages.filter(
    (message) =>
      message.side !== side && !message.deleted_at && message.number > chat.lastReadNumber[side],
  ).length
