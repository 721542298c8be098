/*
 * Fills the state with sample chats, nearly all of them Nabila's: first the lines of otherChats,
 * then single cases such as a block, requests in both directions and chats with pages, then the
 * long chat with Tanvir and a chosen number of friends. All of them are built with openChat and
 * addLine. Read state is set by markReadByBoth, which covers the messages written so far, so lines
 * that should look unread have to be added after it.
 */
import { photo, tune } from '../media/catalogue'
import { pagesOf } from '../state/pages'
import { peopleOf } from '../state/people'
import { newPerson } from '../state/person'
import type { ServerState } from '../state/serverState'
import type { Chat, Party, Side } from './chat'
import type { Chats } from './chatRecords'
import { otherChats, tanvirChat } from './seedLines'

const [nabila, tanvir, rafiq, sumaiya, arif, jahid] = [101, 102, 104, 105, 107, 108]

const toMediaContent = (fields: object) => `__tarntalk_media__:${JSON.stringify(fields)}`
const sharedPost = {
  postId: 'po-sunset',
  postDetails: 'Sadarghat to Keraniganj. Ten taka, one sunset.',
  imageUrl: photo('river-boats').url,
  authorName: 'Tanvir Hossain',
}

/** Converts a line of `seedLines`, such as "<gif:laughing>", to the content of a message. */
function toMessageContent(text: string): string {
  // "<gif:laughing>" gives the kind "gif" and the name "laughing", so the content is
  // /media/gifs/laughing.gif. Plain text gives no kind and "<deleted>" one that has no case here;
  // both end at the line that returns the text.
  const [, kind, name = ''] = /^<(\w+):?([\w-]*)>$/.exec(text) ?? []
  if (kind === 'gif') return `/media/gifs/${name}.gif`
  if (kind === 'photo') return toMediaContent({ kind: 'image', url: photo(name as 'ilish').url })
  if (kind === 'post') return `__tarntalk_post__:${JSON.stringify(sharedPost)}`
  if (kind !== 'voice') return text.replace(' <edited>', '')
  const { url, seconds } = tune(name as 'fog')
  return toMediaContent({ kind: 'voice', url, durationMs: seconds * 1000 })
}

export function seedChats(state: ServerState, chats: Chats) {
  const addLine = (chat: Chat, side: Side, text: string, minutesAgo: number) =>
    chats.addMessage(chat, {
      side,
      sender: chat[side].person,
      content: toMessageContent(text),
      created_at: state.ago({ minutes: minutesAgo }),
    })
  const markReadByBoth = (chat: Chat) => {
    // Read and delivered states are stored as the number of the last message, 0 for an empty chat.
    const last = chats.messagesNewestFirst(chat)[0]?.number ?? 0
    chat.lastReadNumber = { a: last, b: last }
    chat.lastDeliveredNumber = { a: last, b: last }
  }
  const openChat = (a: Party, b: Party, { accepted = true, isOld: isV1 = false } = {}) =>
    chats.addChat({ a, b }, accepted, isV1)

  // `otherChats` begins with the newest chat, so it is read backwards: oldest chat first.
  const chatLines = otherChats.trim().split('\n')
  chatLines.toReversed().forEach((line, index) => {
    const [person = '', ...lines] = line.split('|')
    const chat = openChat(
      { person: Number(person) },
      { person: nabila },
      { isOld: index % 2 === 1 },
    )
    // The gaps grow with age. For the 20 lines, the oldest chat starts 20 * 20 * 22 + 40 = 8840
    // minutes ago and the newest 1 * 22 + 40 = 62 minutes ago.
    const age = (chatLines.length - index) ** 2 * 22 + 40
    // Unread lines must stand at the end of their chat, since the slice below cuts that many lines
    // off the end.
    const unread = lines.filter((text) => text.startsWith('?'))
    const write = (text: string, index: number) =>
      addLine(
        chat,
        text.startsWith('n:') ? 'b' : 'a',
        text.replace(/^(n:|\?)/, ''),
        age - index * 2,
      )
    lines.slice(0, lines.length - unread.length).forEach(write)
    markReadByBoth(chat)
    for (const [index, text] of unread.entries()) write(text, lines.length + index)
  })

  const blocked = openChat({ person: jahid }, { person: nabila })
  addLine(blocked, 'a', 'Hi dear, I have a great investment for you 💰💰', 9000)
  addLine(blocked, 'a', 'Only 500 taka to start. Send today!!', 8999)
  blocked.blockedBy.add('b')

  // Holds a single message, as sendMessage allows no more before the request is accepted.
  const sentRequest = openChat({ person: nabila }, { person: sumaiya }, { accepted: false })
  addLine(sentRequest, 'a', 'আপু, আপনার সিলেটের ছবিগুলো খুব সুন্দর! কোন ক্যামেরা?', 900)

  const receivedRequest = openChat(
    { person: rafiq },
    { person: nabila },
    { accepted: false, isOld: true },
  )
  addLine(receivedRequest, 'a', 'আপা, কুমিল্লা যাওয়ার গাড়ি লাগবে বলেছিলেন, আমি রফিক।', 130)

  const kitchen = { person: nabila, page: 103 }
  const orders = openChat({ person: arif }, kitchen)
  addLine(orders, 'a', 'রিয়াদে পাঠানো যায় আচারটা?', 600)
  addLine(orders, 'b', 'জি ভাই, দুই কেজি পর্যন্ত কুরিয়ারে যায়।', 590)
  markReadByBoth(orders)
  addLine(orders, 'a', 'তাহলে তিন বয়াম আমের আচার। মায়ের জন্য একটা আলাদা।', 75)
  const guest = openChat({ person: tanvir }, kitchen, { isOld: true })
  addLine(guest, 'a', 'Is the cooking class on Friday open to people who burn water?', 240)

  // Tanvir's page, whose messages Nabila may answer too.
  const donors = { person: tanvir, page: pagesOf(state).pages.get('pg-shobuj').id }
  const donor = openChat({ person: 218 }, donors)
  addLine(donor, 'a', 'আমার রক্তের গ্রুপ O-। কোথায় দিতে পারি?', 310)
  addLine(donor, 'b', 'শাহবাগ কেন্দ্রে সকাল ৯টা থেকে। ধন্যবাদ আপনাকে!', 300)
  markReadByBoth(donor)

  addMessagesWithTanvir(openChat({ person: tanvir }, { person: nabila }))

  // Older than all other chats, the oldest last.
  for (let number = 1; number <= state.options.chats; number++) {
    // Friend 1 gets the id 10001 and writes 10001 minutes ago, so higher numbers are older.
    const fields = { id: 10_000 + number, username: `friend.${number}`, name: `Friend ${number}` }
    const friend = peopleOf(state).add(newPerson(fields, state.ago({ days: 10 })))
    const chat = openChat({ person: friend.id }, { person: nabila })
    addLine(chat, 'a', 'শুভ সকাল!', 10_000 + number)
    markReadByBoth(chat)
  }

  /** Nabila is side "b"; her lines begin with "n|". The days of the chat are two days apart. */
  function addMessagesWithTanvir(chat: Chat) {
    const linesByDay = tanvirChat
      .trim()
      .split('\n+\n')
      .map((day) => day.split('\n'))
    linesByDay.forEach((lines, dayIndex) => {
      const isToday = dayIndex === linesByDay.length - 1
      // A distance of 2880 minutes is two days. With seven days of lines, the first begins 6 *
      // 2880 + 200 = 17480 minutes ago. Today begins 55 minutes ago with 3 minutes per line, so up
      // to 19 lines stay in the past.
      const firstMinutesAgo = isToday ? 55 : (linesByDay.length - 1 - dayIndex) * 2880 + 200
      lines.forEach((line, index) => {
        const [writer, text = ''] = line.split('|')
        const message = addLine(chat, writer === 'n' ? 'b' : 'a', text, firstMinutesAgo - index * 3)
        // The tag stays as the stored content, but serializeMessage sends deleted messages with
        // none.
        if (text === '<deleted>') message.deleted_at = message.created_at
        if (text.endsWith('<edited>')) message.edited_at = message.created_at
      })
    })
    const messages = chats.messagesNewestFirst(chat)
    markReadByBoth(chat)
    // Nabila has not read the last two messages yet.
    chat.lastReadNumber.b = messages[2]?.number ?? 0
  }
}
