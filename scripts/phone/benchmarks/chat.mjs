/*
 * Opens a chat that already holds 20 messages on a test phone, then sends 200 more as new_message
 * events and returns what phone.count reports for that stretch, under a readable label.
 */
import { member } from '../people.mjs'

const MESSAGE_COUNT = 200
/** Time between two messages: less than anybody needs to read one. */
const STEP_MS = 10

const tanvir = { user_id: 'u-tanvir', name: 'Tanvir Hossain' }
const createMessage = (number) => ({
  id: `m-${String(number).padStart(4, '0')}`,
  chatId: 'c-1',
  senderId: 'u-tanvir',
  content: `Message ${number}`,
  createdAt: new Date(Date.UTC(2026, 0, 5, 2) + number * 1000).toISOString(),
})
/**
 * Newest first, from message 20 down to 1, so the first element is also the latest message that
 * the chat list shows.
 */
const earlierMessages = Array.from({ length: 20 }, (_, i) => createMessage(20 - i))
const chat = { id: 'c-1', userA: member.user, userB: tanvir, messages: [earlierMessages[0]] }

/** Measures the arrival of 200 messages in quick succession while their chat is open. */
export default async function burst(createPhone) {
  const phone = createPhone({
    ...member,
    answers: {
      ...member.answers,
      '/chats/c-1/messages': { messages: earlierMessages },
      '/chats/unread-count': { count: 0 },
      '/chats': { chats: [chat] },
    },
  })
  await phone.open()
  await phone.wait(10_000)
  await phone.press('Messages')
  await phone.press('Tanvir Hossain')
  await phone.see('Message 20')
  await phone.wait(5000)
  const cost = await phone.count(async () => {
    // Numbers 21 to 220 continue the earlier ones, so ids stay unique and times keep rising by a
    // second.
    for (let number = 21; number <= 20 + MESSAGE_COUNT; number++) {
      phone.receive('new_message', createMessage(number))
      await phone.wait(STEP_MS)
    }
    // Waiting inside the counted callback keeps the count running until message 220 is on the
    // screen.
    await phone.see(`Message ${20 + MESSAGE_COUNT}`)
  })
  return { '200 messages in the open chat': cost }
}
