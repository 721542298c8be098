import { readPersonFields } from '@/Core/ActiveProfile/actor'
import { getStoredAuthSession, storeData } from '@/Core/Storage/storage'
import { Store } from '@/Core/Store/store'
import { updateUser, updateUserData } from '@/Core/Store/userSlice'
import { saveBlob } from '@/Platform/files/files.web'
import { send } from '@/Platform/network/http'
import { applySavedPrivacy } from '@/Services/Profiles/ownPrivacy'
import { clearFetchMeCache } from './currentUser'
import { removeUnsentProfile, storeUnsentProfile } from './keptProfile'
import type { PrivacySettings } from './privacy'
import { refreshCurrentUser } from './refreshCurrentUser'

jest.mock('@/Platform/network/http', () => ({
  ...jest.requireActual('@/Platform/network/http'),
  send: jest.fn(),
}))

const picture = {
  address: saveBlob(new Blob(['x'], { type: 'image/jpeg' }), 'me.jpg'),
  ...{
    kind: 'photo' as const,
    mimeType: 'image/jpeg',
    name: 'me.jpg',
    size: 1,
    width: 1,
    height: 1,
  },
}
const missingPicture = { ...picture, address: 'file:///caches/lost.jpg' }

const abandonForm = (email: string) =>
  storeUnsentProfile({ form: { owner: { email }, fields: {} }, pictures: { image: picture } })

const shownPicture = () => Store.getState().user.user?.image

test.each([
  ['changed on another phone', () => {}, 'server.jpg'],
  ['changed here meanwhile', () => Store.dispatch(updateUserData({ image: 'new.jpg' })), 'new.jpg'],
  ['still on its way', () => storeUnsentProfile({ pictures: { image: picture } }), 'old.jpg'],
  [
    'gone before it was sent',
    () => storeUnsentProfile({ pictures: { image: missingPicture } }),
    'server.jpg',
  ],
  ['chosen for another account', () => abandonForm('b@b.test'), 'server.jpg'],
  [
    'chosen before the account got another one on another phone',
    () => abandonForm('a@a.test'),
    'server.jpg',
  ],
])('the profile picture that is shown if one was %s', async (_, act, image) => {
  const user = { user_id: 'u-1', email: 'a@a.test', name: 'Old', image: 'old.jpg' }
  const session = { token: 't1', user }
  await storeData(session, 'user')
  Store.dispatch(updateUser(session))
  clearFetchMeCache()
  removeUnsentProfile()
  jest.mocked(send).mockImplementation(async () => {
    act()
    // The server may send `name`, `username` and `image` under these names.
    const responseObject = {
      user_id: 'u-1',
      full_name: 'New',
      user_name: 'new',
      profile_image: 'server.jpg',
    }
    return { status: 200, text: JSON.stringify({ success: true, responseObject }), url: '' }
  })
  await refreshCurrentUser()
  expect(shownPicture()).toBe(image)
  expect((await getStoredAuthSession())?.user).toMatchObject(
    image === 'server.jpg'
      ? { name: 'New', username: 'new', image }
      : { name: 'Old', image: 'old.jpg' },
  )
})

test('an account that was made private here is open to all once another phone has made it so', async () => {
  Store.dispatch(updateUser({ token: 't1', user: { user_id: 'u-1' } }))
  removeUnsentProfile()
  await applySavedPrivacy({ is_private_profile: true } as PrivacySettings)
  const isPrivate = () => readPersonFields(Store.getState().user.user).isPrivate
  expect(isPrivate()).toBe(true)
  clearFetchMeCache()
  const text = JSON.stringify({ responseObject: { user_id: 'u-1', is_private_profile: false } })
  jest.mocked(send).mockResolvedValue({ status: 200, text, url: '' })
  await refreshCurrentUser()
  expect(isPrivate()).toBe(false)
})
