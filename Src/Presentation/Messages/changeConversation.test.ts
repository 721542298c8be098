import { FetchClient } from '@/Core/Network'
import { Store } from '@/Core/Store/store'
import { updateUser } from '@/Core/Store/userSlice'
import { showToast } from '@/Platform/dialogs/toast'
import { mergeServerChat, tickLogicalClock } from '@/Services/Messages/mergeChats'
import { messageStore } from '@/Services/Messages/messageStore'
import { acceptRequest, setChatBlocked } from './changeConversation'

jest.mock('@/Platform/dialogs/toast')

const chat = { requestedById: 'u-arif', userA: { user_id: 'u-me' }, userB: { user_id: 'u-arif' } }

it.each([
  ['is in the inbox now', 'ACTIVE', 1],
  ['was blocked on another phone meanwhile', 'BLOCKED', 0],
])(
  'shows success after accepting a request only if the chat is in the inbox: it %s',
  async (_, status, times) => {
    Store.dispatch(updateUser({ token: 't', user: { user_id: 'u-me' } }))
    const request = { ...chat, id: 71, status: 'REQUESTED' }
    const { id = '' } = mergeServerChat(messageStore(), request, tickLogicalClock()) ?? {}
    jest.spyOn(FetchClient, 'patch').mockResolvedValue({ responseObject: { ...request, status } })
    jest.mocked(showToast).mockClear()
    await acceptRequest(id)
    expect(showToast).toHaveBeenCalledTimes(times)
  },
)

it.each([
  ['has both participants', chat],
  ['has no participants', {}],
])(
  'unblocking a chat that the other person has blocked too says that it is still blocked, if the response %s',
  async (_, participants) => {
    const response = { ...participants, id: 72, status: 'BLOCKED' }
    const { id = '' } =
      mergeServerChat(messageStore(), { ...chat, ...response }, tickLogicalClock()) ?? {}
    jest.spyOn(FetchClient, 'patch').mockResolvedValue({ responseObject: response })
    await setChatBlocked(id, false)
    expect(showToast).toHaveBeenLastCalledWith({ title: 'This conversation is blocked.' })
  },
)
