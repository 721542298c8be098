import { Store } from '@/Core/Store/store'
import { updateUser } from '@/Core/Store/userSlice'
import * as realtime from '@/Services/Realtime/realtime'
import { startLiveMessages } from './liveMessages'
import { messageStore } from './messageStore'
import { now, takeChat } from './takeChats'

const listeners: [string, (payload: unknown) => void][] = []
jest.spyOn(realtime, 'onEvent').mockImplementation((event, listener) => {
  listeners.push([event, listener])
  return () => {}
})
const tell = (event: string, payload: object) => {
  for (const [name, listener] of listeners) if (name === event) listener(payload)
}

beforeEach(() => jest.useFakeTimers())
afterEach(() => jest.useRealTimers())

it('counts what others write until the person has read it, be it on another phone', () => {
  Store.dispatch(updateUser({ token: 't', user: { user_id: 'u-me' } } as never))
  const chat = { id: 71, status: 'ACTIVE', userA: { user_id: 'u-me' }, userB: { user_id: 'u-b' } }
  const { id = '' } = takeChat(messageStore(), chat, now()) ?? {}
  const unread = () => messageStore().getConversationById(id)?.unreadCount
  const end = startLiveMessages()
  const write = (message: number) =>
    tell('new_message', { id: message, chatId: 71, senderId: 'u-b', content: 'Hello' })

  write(1)
  jest.runOnlyPendingTimers()
  expect(unread()).toBe(1)
  tell('messages_read', { chatId: 71, readByUserId: 'u-b' })
  expect(unread()).toBe(1)
  // It was written before the other phone was looked at, and is still being gathered here.
  write(2)
  tell('messages_read', { chatId: 71, readByUserId: 'u-me' })
  expect(unread()).toBe(0)
  write(3)
  jest.runOnlyPendingTimers()
  expect(unread()).toBe(1)
  end()
})
