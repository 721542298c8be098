import { peopleOf } from '../state/people'
import type { ServerState } from '../state/serverState'
import type { Chat, Side } from './chat'
import { markRead, writeMessage } from './events'

/** Answers messages automatically, so that chats can be tried out without a second user. */
const AUTO_REPLIER = 'u-ayesha'

const REPLIES = [
  'হ্যাঁ, শুনছি! বলো।',
  'Haha, exactly what I was thinking.',
  'একটু পরে ফোন দিই? হাসপাতালে আছি।',
  'Sounds good. Saturday?',
  'আচ্ছা, মনে করিয়ে দিও 😄',
  'I will ask Tanvir and tell you.',
  'দারুণ! ছবি পাঠিও।',
  'On my way, ten minutes.',
]
const READING_MS = 1500
const WRITING_MS = 2500

/** Lets Ayesha read and answer a new message, if `side` is hers and no app is connected as her. */
export function scheduleAutoReply(state: ServerState, chat: Chat, side: Side) {
  const person = peopleOf(state).get(chat[side].person)
  if (person.user_id !== AUTO_REPLIER || chat[side].page || state.services.isConnected(person))
    return
  state.runLater(READING_MS, () => markRead(state, chat, side, person.id))
  state.runLater(READING_MS + WRITING_MS, () => {
    const reply = REPLIES[chat.lastReadNumber[side] % REPLIES.length] ?? ''
    writeMessage(state, chat, side, person.id, reply)
  })
}
