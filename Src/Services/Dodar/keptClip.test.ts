import type { FeelsClipParams } from '@/Core/Navigation/routes'
import { readUnsent, storeUnsent } from '@/Core/Storage/unsent'
import { Store } from '@/Core/Store/store'
import { updateUser } from '@/Core/Store/userSlice'
import {
  readStoredCaption,
  readStoredClip,
  removeStoredClip,
  storeCaption,
  storeClip,
} from './keptClip'

jest.mock('@/Platform/files/files', () => ({
  makeLasting: async (file: string) => file.replace('cache', 'lasting'),
  deleteFile: jest.fn(),
}))

test('unposted recordings of the person and of their page are stored separately', async () => {
  Store.dispatch(updateUser({ token: 't', user: { user_id: 'u-nabila' } }))
  const clip = (path: string) => ({ path }) as FeelsClipParams
  const [personal, page] = [{}, { pageId: 103 }]
  const caption = { text: 'For my friends', visibility: 'FRIENDS' }
  // The person's own recording, as older versions of the app stored it.
  storeUnsent('clip', 'u-nabila', { clip: clip('file:///lasting/roof.mp4'), caption })

  expect([readStoredClip(page), readStoredCaption(page)]).toEqual([undefined, { text: '' }])
  await storeClip(clip('file:///cache/hilsa.mp4'), page)
  storeCaption({ text: 'Hilsa' }, page)
  expect(readStoredClip(personal)).toEqual(clip('file:///lasting/roof.mp4'))
  expect(readStoredCaption(personal)).toEqual(caption)

  // The page's recording is posted after the person has switched back to themselves.
  removeStoredClip('file:///lasting/hilsa.mp4')
  expect(readStoredClip(page)).toBeUndefined()
  expect(readUnsent('clip', 'u-nabila')).toMatchObject({ clip: clip('file:///lasting/roof.mp4') })
})
