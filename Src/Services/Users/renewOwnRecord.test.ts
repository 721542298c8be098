import { getStoredAuthSession, storeData } from '@/Core/Storage/storage'
import { Store } from '@/Core/Store/store'
import { updateUser, updateUserData } from '@/Core/Store/userSlice'
import { send } from '@/Platform/network/http'
import { clearFetchMeCache } from './currentUser'
import { forgetKeptProfile, keepProfile } from './keptProfile'
import { renewOwnRecord } from './renewOwnRecord'

jest.mock('@/Platform/network/http', () => ({
  ...jest.requireActual('@/Platform/network/http'),
  send: jest.fn(),
}))

const shown = () => Store.getState().user.user?.image

test.each([
  ['changed on another phone', () => {}, 'server.jpg'],
  ['changed here meanwhile', () => Store.dispatch(updateUserData({ image: 'new.jpg' })), 'new.jpg'],
  ['still on its way', () => keepProfile({ pictures: {} }), 'old.jpg'],
])('a picture that was %s', async (_, happen, image) => {
  const session = { token: 't1', user: { user_id: 'u-1', image: 'old.jpg' } }
  await storeData(session, 'user')
  Store.dispatch(updateUser(session))
  clearFetchMeCache()
  forgetKeptProfile()
  jest.mocked(send).mockImplementation(async () => {
    happen()
    const responseObject = { user_id: 'u-1', image: 'server.jpg' }
    return { status: 200, text: JSON.stringify({ success: true, responseObject }), address: '' }
  })
  await renewOwnRecord()
  expect(shown()).toBe(image)
  expect((await getStoredAuthSession())?.user?.image).toBe(
    image === 'server.jpg' ? image : 'old.jpg',
  )
})
