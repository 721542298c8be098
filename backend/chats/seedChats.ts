import { photo, tune } from '../media/catalogue'
import { pagesOf } from '../world/pages'
import type { World } from '../world/world'
import type { Chat, Party, Side } from './chat'
import type { Chats } from './chatRecords'
import { others, withTanvir } from './seedLines'

const [nabila, tanvir, rafiq, sumaiya, arif, jahid] = [101, 102, 104, 105, 107, 108]

const media = (fields: object) => `__tarntalk_media__:${JSON.stringify(fields)}`
const sunset = {
  postId: 'po-sunset',
  postDetails: 'Sadarghat to Keraniganj. Ten taka, one sunset.',
  imageUrl: photo('river-boats').url,
  authorName: 'Tanvir Hossain',
}

/** Converts a line of `seedLines`, such as "<gif:laughing>", to the content of a message. */
function contentOf(text: string): string {
  const [, kind, name = ''] = /^<(\w+):?([\w-]*)>$/.exec(text) ?? []
  if (kind === 'gif') return `/media/gifs/${name}.gif`
  if (kind === 'photo') return media({ kind: 'image', url: photo(name as 'ilish').url })
  if (kind === 'post') return `__tarntalk_post__:${JSON.stringify(sunset)}`
  if (kind !== 'voice') return text.replace(' <edited>', '')
  const { url, seconds } = tune(name as 'fog')
  return media({ kind: 'voice', url, durationMs: seconds * 1000 })
}

export function seedChats(world: World, chats: Chats) {
  const say = (chat: Chat, side: Side, text: string, minutesAgo: number) =>
    chats.write(chat, {
      side,
      sender: chat[side].person,
      content: contentOf(text),
      created_at: world.ago({ minutes: minutesAgo }),
    })
  const readByBoth = (chat: Chat) => {
    const last = chats.in(chat)[0]?.number ?? 0
    chat.read = { a: last, b: last }
    chat.delivered = { a: last, b: last }
  }
  const begin = (a: Party, b: Party, { accepted = true, isOld = false } = {}) =>
    chats.open({ a, b }, accepted, isOld)

  // `others` begins with the newest chat, so it is read backwards: oldest chat first.
  const ends = others.trim().split('\n')
  ends.toReversed().forEach((line, index) => {
    const [person = '', ...lines] = line.split('|')
    const chat = begin({ person: Number(person) }, { person: nabila }, { isOld: index % 2 === 1 })
    const age = (ends.length - index) ** 2 * 22 + 40
    const unread = lines.filter((text) => text.startsWith('?'))
    const write = (text: string, at: number) =>
      say(chat, text.startsWith('n:') ? 'b' : 'a', text.replace(/^(n:|\?)/, ''), age - at * 2)
    lines.slice(0, lines.length - unread.length).forEach(write)
    readByBoth(chat)
    for (const [at, text] of unread.entries()) write(text, lines.length + at)
  })

  const blocked = begin({ person: jahid }, { person: nabila })
  say(blocked, 'a', 'Hi dear, I have a great investment for you 💰💰', 9000)
  say(blocked, 'a', 'Only 500 taka to start. Send today!!', 8999)
  blocked.blockedBy.add('b')

  const asked = begin({ person: nabila }, { person: sumaiya }, { accepted: false })
  say(asked, 'a', 'আপু, আপনার সিলেটের ছবিগুলো খুব সুন্দর! কোন ক্যামেরা?', 900)

  const asks = begin({ person: rafiq }, { person: nabila }, { accepted: false, isOld: true })
  say(asks, 'a', 'আপা, কুমিল্লা যাওয়ার গাড়ি লাগবে বলেছিলেন, আমি রফিক।', 130)

  const kitchen = { person: nabila, page: 103 }
  const orders = begin({ person: arif }, kitchen)
  say(orders, 'a', 'রিয়াদে পাঠানো যায় আচারটা?', 600)
  say(orders, 'b', 'জি ভাই, দুই কেজি পর্যন্ত কুরিয়ারে যায়।', 590)
  readByBoth(orders)
  say(orders, 'a', 'তাহলে তিন বয়াম আমের আচার। মায়ের জন্য একটা আলাদা।', 75)
  const guest = begin({ person: tanvir }, kitchen, { isOld: true })
  say(guest, 'a', 'Is the cooking class on Friday open to people who burn water?', 240)

  // Tanvir's page, whose messages Nabila may answer too.
  const donors = { person: tanvir, page: pagesOf(world).pages.get('pg-shobuj').id }
  const donor = begin({ person: 218 }, donors)
  say(donor, 'a', 'আমার রক্তের গ্রুপ O-। কোথায় দিতে পারি?', 310)
  say(donor, 'b', 'শাহবাগ কেন্দ্রে সকাল ৯টা থেকে। ধন্যবাদ আপনাকে!', 300)
  readByBoth(donor)

  seedTanvir(begin({ person: tanvir }, { person: nabila }))

  function seedTanvir(chat: Chat) {
    const days = withTanvir
      .trim()
      .split('\n+\n')
      .map((day) => day.split('\n'))
    days.forEach((lines, day) => {
      const isToday = day === days.length - 1
      const start = isToday ? 55 : (days.length - 1 - day) * 2880 + 200
      lines.forEach((line, index) => {
        const [who, text = ''] = line.split('|')
        const message = say(chat, who === 'n' ? 'b' : 'a', text, start - index * 3)
        if (text === '<deleted>') message.deleted_at = message.created_at
        if (text.endsWith('<edited>')) message.edited_at = message.created_at
      })
    })
    const all = chats.in(chat)
    readByBoth(chat)
    // Nabila has not read the last two messages yet.
    chat.read.b = all[2]?.number ?? 0
  }
}
