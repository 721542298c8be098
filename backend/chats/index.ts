import type { Call } from '../frame/call'
import type { Frame } from '../frame/frame'
import { Refusal } from '../frame/refusal'
import { roomOf } from '../frame/sockets'
import { actingPage, pagesOf } from '../world/pages'
import { peopleOf } from '../world/people'
import { relationsOf } from '../world/relations'
import { letAnswer } from './answers'
import { type Chat, type Message, otherSide, type Party, type Side } from './chat'
import { isOldId } from './chatRecords'
import { chatsOf, isAccepted, isBlockedBy, sideOf, sideOfPage, unblock, unreadOf } from './chats'
import { noteDelivery, readAll, tell, writeMessage } from './events'
import { showChat, showMessage, statusOf } from './show'

const MINUTE = 60_000
const notAccepting = () => new Refusal(403, 'This user is not accepting messages right now.')

const statuses = { requested: 'REQUESTED', inbox: 'ACTIVE', blocked: 'BLOCKED' } as const

/** The person's chats, each with the side they are on. Sorted by latest message. */
function ownChats({ world, me }: Call) {
  const { chats, messages } = chatsOf(world)
  const latest = new Map<string, string>()
  for (const { chat, created_at } of messages.all()) latest.set(chat, created_at)
  return chats
    .all()
    .flatMap((chat) => {
      const side = sideOf(world, chat, me)
      const last = latest.get(chat.id) ?? ''
      // A chat without messages is listed only for the side that opened it.
      return side && (last || side === 'a') ? [{ chat, side, last }] : []
    })
    .sort((one, other) => other.last.localeCompare(one.last))
}

function list(call: Call) {
  const { world } = call
  const own = ownChats(call)
  const status = call.choice('status', ['requested', 'inbox', 'blocked'])
  const count = (wanted: keyof typeof statuses) =>
    own.filter(({ chat, side }) => statusOf(world, chat, side) === statuses[wanted]).length
  const wanted = own.filter(
    ({ chat, side }) => !status || statusOf(world, chat, side) === statuses[status],
  )
  const page = call.paged(wanted)
  const nextOffset = call.offset + page.length
  return {
    chats: page.map(({ chat, side }) => showChat(world, chat, side)),
    pagination: { hasMore: nextOffset < wanted.length, nextOffset },
    counts: {
      requested: count('requested'),
      blocked: count('blocked'),
      inbox: count('inbox'),
      total: own.length,
    },
  }
}

const isParty = (one: Party, other: Party) => one.person === other.person && one.page === other.page

function open(call: Call, isOld: boolean) {
  const { world, me } = call
  const target = peopleOf(world).get(call.needed('targetUserId'))
  const targetPage = call.text('targetPageId')
    ? pagesOf(world).pages.get(call.text('targetPageId'))
    : undefined
  const ownPage = actingPage(call, 'senderPageId', 'can_manage_messages')
  const a: Party = ownPage ? { person: ownPage.owner, page: ownPage.id } : { person: me.id }
  const b: Party = targetPage
    ? { person: targetPage.owner, page: targetPage.id }
    : { person: target.id }
  if (a.person === b.person && a.page === b.page)
    throw new Refusal(400, 'You can not write to yourself.')

  const known = chatsOf(world).chats.first(
    (chat) =>
      (isParty(chat.a, a) && isParty(chat.b, b)) || (isParty(chat.a, b) && isParty(chat.b, a)),
  )
  if (known) return showChat(world, known, isParty(known.a, a) ? 'a' : 'b')

  const relations = relationsOf(world)
  const areFriends = relations.areFriends(me.id, target.id)
  const takes = target.allow_messages_from
  const isClosed = takes === 'NO_ONE' || (takes === 'FRIENDS_ONLY' && !areFriends)
  if (!targetPage && (isClosed || relations.areBlocked(me.id, target.id))) throw notAccepting()
  const accepted = areFriends || ownPage !== undefined || targetPage !== undefined
  return showChat(world, chatsOf(world).open({ a, b }, accepted, isOld), 'a')
}

/** One of the person's chats. Answers 404 if its id belongs to the other version of the API. */
function ownChat(call: Call, isOld: boolean, id = call.param('id')): { chat: Chat; side: Side } {
  const chat = chatsOf(call.world).chats.get(isOldId(id) === isOld ? id : '')
  const side = sideOf(call.world, chat, call.me)
  if (!side) throw new Refusal(404, 'This chat is not available.')
  return { chat, side }
}

function messages(call: Call, isOld: boolean) {
  const { world, me } = call
  const { chat, side } = ownChat(call, isOld)
  const all = chatsOf(world).in(chat)
  const before = call.text('before')
  const from = before ? all.findIndex(({ id }) => id === before) + 1 : 0
  const page = all.slice(from, from + call.limit)
  noteDelivery(world, chat, side, me.id)
  return {
    messages: page.map((message) => showMessage(world, chat, message, side)),
    pagination: { hasMore: from + page.length < all.length, nextBefore: page.at(-1)?.id ?? null },
  }
}

function write(call: Call, isOld: boolean) {
  const { world, me } = call
  const { chat, side: own } = ownChat(call, isOld)
  const page = actingPage(call, 'senderPageId', 'can_manage_messages')
  // The app names the page that writes, as the person may belong to both sides.
  const side = page ? sideOfPage(chat, page) : own
  if (!side) throw new Refusal(403, 'This page takes no part in the chat.')
  const content = call.needed('content')
  if (isBlockedBy(world, chat, otherSide(side))) throw notAccepting()
  if (isBlockedBy(world, chat, side)) throw new Refusal(403, 'Unblock this chat before you write.')
  const isRequest = !isAccepted(world, chat)
  if (isRequest && side === 'b') throw new Refusal(403, 'Accept the request before you write.')
  if (isRequest && chatsOf(world).in(chat).length)
    throw new Refusal(403, 'Wait until the other person accepts your request.')
  const message = writeMessage(world, chat, side, me.id, content)
  letAnswer(world, chat, otherSide(side))
  return showMessage(world, chat, message, side)
}

/** The person's own message, to change or delete it. Refuses ones older than `minutes`. */
function ownMessage(call: Call, isOld: boolean, minutes: number): { chat: Chat; message: Message } {
  const id = call.param('id')
  const message = chatsOf(call.world).messages.get(isOldId(id) === isOld ? id : '')
  const { chat } = ownChat(call, isOld, message.chat)
  if (message.sender !== call.me.id)
    throw new Refusal(403, 'You can only change your own messages.')
  if (message.deleted_at) throw new Refusal(400, 'This message was deleted.')
  if (Date.now() - Date.parse(message.created_at) > minutes * MINUTE)
    throw new Refusal(400, 'This message is too old to be changed.')
  return { chat, message }
}

/** Adds the chat calls of one API version: each version has its own format of ids. */
function registerFor(server: Frame, base: string, isOld: boolean) {
  server.get(base, list)
  server.post(base, (call) => open(call, isOld))
  server.get(`${base}/unread-count`, (call) => {
    const { world } = call
    const own = ownChats(call).filter(
      ({ chat, side }) => statusOf(world, chat, side) === 'ACTIVE' && chat[side].page === undefined,
    )
    const counts = own.map(({ chat, side }) => unreadOf(chatsOf(world).in(chat), chat, side))
    return { count: counts.reduce((sum, count) => sum + count, 0) }
  })
  server.get(`${base}/:id/messages`, (call) => messages(call, isOld))
  server.post(`${base}/:id/messages`, (call) => write(call, isOld))
  server.patch(`${base}/:id/read`, (call) => {
    const { chat, side } = ownChat(call, isOld)
    readAll(call.world, chat, side, call.me.id)
  })
  server.patch(`${base}/:id/request/accept`, (call) => {
    const { chat, side } = ownChat(call, isOld)
    if (side === 'a') throw new Refusal(403, 'Only the other side can accept this request.')
    chat.accepted = true
    return showChat(call.world, chat, side)
  })
  server.patch(`${base}/:id/block`, (call) => {
    const { chat, side } = ownChat(call, isOld)
    chat.blockedBy.add(side)
    return showChat(call.world, chat, side)
  })
  server.patch(`${base}/:id/unblock`, (call) => {
    const { chat, side } = ownChat(call, isOld)
    unblock(call.world, chat, side)
    return showChat(call.world, chat, side)
  })
  server.patch(`${base}/messages/:id`, (call) => {
    const content = call.needed('content')
    const { chat, message } = ownMessage(call, isOld, 10)
    if (isBlockedBy(call.world, chat, otherSide(message.side))) throw notAccepting()
    Object.assign(message, { content, edited_at: new Date().toISOString() })
    return showMessage(call.world, chat, message, message.side)
  })
  server.delete(`${base}/messages/:id`, (call) => {
    const { chat, message } = ownMessage(call, isOld, 15)
    message.deleted_at = new Date().toISOString()
    tell(call.world, chat, 'message_deleted', showMessage(call.world, chat, message), call.me.id)
    return showMessage(call.world, chat, message, message.side)
  })
}

export function register(server: Frame) {
  registerFor(server, '/chats', true)
  registerFor(server, 'v2/chats', false)

  server.sockets.on('join_chat', ({ world, person, join }, id) => {
    const chat = chatsOf(world).chats.find(String(id))
    if (person && chat && sideOf(world, chat, person)) join(roomOf.chat(chat.id))
  })
  server.sockets.on('leave_chat', ({ leave }, id) => leave(roomOf.chat(String(id))))
}
