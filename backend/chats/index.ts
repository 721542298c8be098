/*
 * Serves the calls of the chat API and the socket events for following a chat. Both versions of
 * the API share the same handlers; the flag isV1 decides which ids a call can reach. A handler
 * first finds the chat and the side, "a" or "b", that the caller is on, and that side then steers
 * the permission checks, the read state and the serialized answer. Handlers change the shared chat
 * and message records in place, so their checks have to come before the changes.
 */
import type { ApiServer } from '../frame/apiServer'
import type { Call } from '../frame/call'
import { HttpError } from '../frame/httpError'
import { roomOf } from '../frame/sockets'
import { pagesOf, readActingPage } from '../state/pages'
import { peopleOf } from '../state/people'
import { relationsOf } from '../state/relations'
import { scheduleAutoReply } from './answers'
import { type Chat, type Message, otherSide, type Party, type Side } from './chat'
import { isV1Id } from './chatRecords'
import { chatsOf, countUnread, isAccepted, isBlockedBy, sideOf, sideOfPage, unblock } from './chats'
import { emitToChat, markDelivered, markRead, writeMessage } from './events'
import { serializeChat, serializeMessage, statusOf } from './serialize'

const MINUTE = 60_000
/**
 * Used for a refusal by setting, by a block between people and by a block of the chat, so the
 * sender is not told which one applies.
 */
const notAcceptingMessagesError = () =>
  new HttpError(403, 'This user is not accepting messages right now.')

const statusByFilter = { requested: 'REQUESTED', inbox: 'ACTIVE', blocked: 'BLOCKED' } as const

/** The person's chats, each with the side they are on. Sorted by latest message. */
function listOwnChats({ state, me }: Call) {
  const { chats, messages } = chatsOf(state)
  const lastMessageAt = new Map<string, string>()
  // A later record overwrites an earlier one, so this gives the latest time as long as all()
  // yields messages oldest first.
  for (const { chat, created_at } of messages.all()) lastMessageAt.set(chat, created_at)
  return chats
    .all()
    .flatMap((chat) => {
      const side = sideOf(state, chat, me)
      const lastAt = lastMessageAt.get(chat.id) ?? ''
      // A chat without messages is listed only for the side that opened it.
      return side && (lastAt || side === 'a') ? [{ chat, side, lastAt }] : []
    })
    .sort((a, b) => b.lastAt.localeCompare(a.lastAt))
}

function listChats(call: Call) {
  const { state } = call
  const allChats = listOwnChats(call)
  const wantedFilter = call.choice('status', ['requested', 'inbox', 'blocked'])
  // Counts run over all chats, not the filtered ones, so the numbers stay the same whichever
  // filter is chosen.
  const count = (filter: keyof typeof statusByFilter) =>
    allChats.filter(({ chat, side }) => statusOf(state, chat, side) === statusByFilter[filter])
      .length
  const matching = allChats.filter(
    ({ chat, side }) =>
      !wantedFilter || statusOf(state, chat, side) === statusByFilter[wantedFilter],
  )
  const shownChats = call.paginate(matching)
  // With 45 matches, offset 20 and 20 shown, this is 40 and more follow; the next page shows 5,
  // reaches 45 and ends the list.
  const nextOffset = call.offset + shownChats.length
  return {
    chats: shownChats.map(({ chat, side }) => serializeChat(state, chat, side)),
    pagination: { hasMore: nextOffset < matching.length, nextOffset },
    counts: {
      requested: count('requested'),
      blocked: count('blocked'),
      inbox: count('inbox'),
      total: allChats.length,
    },
  }
}

/**
 * The page is part of the identity: person 101 and page 103 owned by 101 are two parties, so an
 * owner can have separate chats as each.
 */
const isSameParty = (a: Party, b: Party) => a.person === b.person && a.page === b.page

/**
 * Returns the chat of these two parties if there is one, whichever of them opened it, and creates
 * it otherwise. The target's message setting is checked just for a new chat.
 */
function openChat(call: Call, isV1: boolean) {
  const { state, me } = call
  const target = peopleOf(state).get(call.required('targetUserId'))
  const targetPage = call.text('targetPageId')
    ? pagesOf(state).pages.get(call.text('targetPageId'))
    : undefined
  const ownPage = readActingPage(call, 'senderPageId', 'can_manage_messages')
  // A page's chat is stored under the page's owner, even if a helper opens it.
  const a: Party = ownPage ? { person: ownPage.owner, page: ownPage.id } : { person: me.id }
  const b: Party = targetPage
    ? { person: targetPage.owner, page: targetPage.id }
    : { person: target.id }
  if (a.person === b.person && a.page === b.page)
    throw new HttpError(400, 'You can not write to yourself.')

  const existing = chatsOf(state).chats.findFirst(
    (chat) =>
      (isSameParty(chat.a, a) && isSameParty(chat.b, b)) ||
      (isSameParty(chat.a, b) && isSameParty(chat.b, a)),
  )
  if (existing) return serializeChat(state, existing, isSameParty(existing.a, a) ? 'a' : 'b')

  const relations = relationsOf(state)
  const areFriends = relations.areFriends(me.id, target.id)
  const allowedSenders = target.allow_messages_from
  const refusesMessages =
    allowedSenders === 'NO_ONE' || (allowedSenders === 'FRIENDS_ONLY' && !areFriends)
  if (!targetPage && (refusesMessages || relations.areBlocked(me.id, target.id)))
    throw notAcceptingMessagesError()
  // Friends and pages skip the request step. Between two strangers the chat starts as a request
  // that side "b" has to accept.
  const accepted = areFriends || ownPage !== undefined || targetPage !== undefined
  return serializeChat(state, chatsOf(state).addChat({ a, b }, accepted, isV1), 'a')
}

/** One of the person's chats. Answers 404 if its id belongs to the other version of the API. */
function findOwnChat(call: Call, isV1: boolean, id = call.param('id')): { chat: Chat; side: Side } {
  const chat = chatsOf(call.state).chats.get(isV1Id(id) === isV1 ? id : '')
  const side = sideOf(call.state, chat, call.me)
  if (!side) throw new HttpError(404, 'This chat is not available.')
  return { chat, side }
}

/**
 * Goes from the newest message back to older ones. The client sends nextBefore as "before" to get
 * the next page; it is null when a page is empty.
 */
function listMessages(call: Call, isV1: boolean) {
  const { state, me } = call
  const { chat, side } = findOwnChat(call, isV1)
  const all = chatsOf(state).messagesNewestFirst(chat)
  const beforeId = call.text('before')
  // If "before" is at index 19, the page starts at index 20. An unknown id gives -1 + 1 = 0, which
  // is the newest page again.
  const start = beforeId ? all.findIndex(({ id }) => id === beforeId) + 1 : 0
  const shownMessages = all.slice(start, start + call.limit)
  markDelivered(state, chat, side, me.id)
  return {
    messages: shownMessages.map((message) => serializeMessage(state, chat, message, side)),
    pagination: {
      hasMore: start + shownMessages.length < all.length,
      nextBefore: shownMessages.at(-1)?.id ?? null,
    },
  }
}

/** Side "a" opened the chat. Until side "b" accepts it, "a" can send only one message. */
function sendMessage(call: Call, isV1: boolean) {
  const { state, me } = call
  const { chat, side: ownSide } = findOwnChat(call, isV1)
  const page = readActingPage(call, 'senderPageId', 'can_manage_messages')
  // The app names the page that writes, as the person may belong to both sides.
  const side = page ? sideOfPage(chat, page) : ownSide
  if (!side) throw new HttpError(403, 'This page takes no part in the chat.')
  const content = call.required('content')
  if (isBlockedBy(state, chat, otherSide(side))) throw notAcceptingMessagesError()
  if (isBlockedBy(state, chat, side))
    throw new HttpError(403, 'Unblock this chat before you write.')
  const isMessageRequest = !isAccepted(state, chat)
  if (isMessageRequest && side === 'b')
    throw new HttpError(403, 'Accept the request before you write.')
  // Side "b" was turned away above, so this concerns side "a", who may write the first message but
  // no second one.
  if (isMessageRequest && chatsOf(state).messagesNewestFirst(chat).length)
    throw new HttpError(403, 'Wait until the other person accepts your request.')
  const message = writeMessage(state, chat, side, me.id, content)
  scheduleAutoReply(state, chat, otherSide(side))
  return serializeMessage(state, chat, message, side)
}

/**
 * The person's own message, to change or delete it. Refuses ones older than `maxMinutes`, and finds
 * only those of the same API version.
 */
function findOwnMessage(
  call: Call,
  isV1: boolean,
  maxMinutes: number,
): { chat: Chat; message: Message } {
  const id = call.param('id')
  const message = chatsOf(call.state).messages.get(isV1Id(id) === isV1 ? id : '')
  const { chat } = findOwnChat(call, isV1, message.chat)
  // Compares the person, not the side, so helpers of a page cannot change each other's messages.
  if (message.sender !== call.me.id)
    throw new HttpError(403, 'You can only change your own messages.')
  if (message.deleted_at) throw new HttpError(400, 'This message was deleted.')
  // The limit itself is still allowed: with 10 minutes, an age of 600000 ms passes and 600001 ms
  // is refused.
  if (Date.now() - Date.parse(message.created_at) > maxMinutes * MINUTE)
    throw new HttpError(400, 'This message is too old to be changed.')
  return { chat, message }
}

/** Adds the chat calls of one API version: each version has its own format of ids. */
function registerChatRoutes(server: ApiServer, base: string, isV1: boolean) {
  server.get(base, listChats)
  server.post(base, (call) => openChat(call, isV1))
  server.get(`${base}/unread-count`, (call) => {
    const { state } = call
    // Chats that the person has as a page are left out, as are requests and blocked chats.
    const chats = listOwnChats(call).filter(
      ({ chat, side }) => statusOf(state, chat, side) === 'ACTIVE' && chat[side].page === undefined,
    )
    const counts = chats.map(({ chat, side }) =>
      countUnread(chatsOf(state).messagesNewestFirst(chat), chat, side),
    )
    return { count: counts.reduce((sum, count) => sum + count, 0) }
  })
  server.get(`${base}/:id/messages`, (call) => listMessages(call, isV1))
  server.post(`${base}/:id/messages`, (call) => sendMessage(call, isV1))
  server.patch(`${base}/:id/read`, (call) => {
    const { chat, side } = findOwnChat(call, isV1)
    markRead(call.state, chat, side, call.me.id)
  })
  server.patch(`${base}/:id/request/accept`, (call) => {
    const { chat, side } = findOwnChat(call, isV1)
    if (side === 'a') throw new HttpError(403, 'Only the other side can accept this request.')
    chat.accepted = true
    return serializeChat(call.state, chat, side)
  })
  server.patch(`${base}/:id/block`, (call) => {
    const { chat, side } = findOwnChat(call, isV1)
    chat.blockedBy.add(side)
    return serializeChat(call.state, chat, side)
  })
  server.patch(`${base}/:id/unblock`, (call) => {
    const { chat, side } = findOwnChat(call, isV1)
    unblock(call.state, chat, side)
    return serializeChat(call.state, chat, side)
  })
  server.patch(`${base}/messages/:id`, (call) => {
    const content = call.required('content')
    const { chat, message } = findOwnMessage(call, isV1, 10)
    // A side that has blocked the writer gets no new text through an edit either. Deleting has no
    // such check.
    if (isBlockedBy(call.state, chat, otherSide(message.side))) throw notAcceptingMessagesError()
    Object.assign(message, { content, edited_at: new Date().toISOString() })
    return serializeMessage(call.state, chat, message, message.side)
  })
  server.delete(`${base}/messages/:id`, (call) => {
    const { chat, message } = findOwnMessage(call, isV1, 15)
    // The record stays and is just marked. This has to happen before it is serialized, as the mark
    // is what empties the content in the event and the answer.
    message.deleted_at = new Date().toISOString()
    emitToChat(
      call.state,
      chat,
      'message_deleted',
      serializeMessage(call.state, chat, message),
      call.me.id,
    )
    return serializeMessage(call.state, chat, message, message.side)
  })
}

export function register(server: ApiServer) {
  registerChatRoutes(server, '/chats', true)
  registerChatRoutes(server, 'v2/chats', false)

  server.sockets.on('join_chat', ({ state, person, join }, id) => {
    // The id comes from the client with no known type, hence String. Joining needs a signed-in
    // person who is on one side of the chat; other requests are ignored without an answer.
    const chat = chatsOf(state).chats.find(String(id))
    if (person && chat && sideOf(state, chat, person)) join(roomOf.chat(chat.id))
  })
  server.sockets.on('leave_chat', ({ leave }, id) => leave(roomOf.chat(String(id))))
}
