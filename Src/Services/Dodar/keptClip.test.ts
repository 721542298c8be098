import type { FeelsClipParams } from '@/Core/Navigation/routes'
import { keepUnsent, readUnsent } from '@/Core/Storage/unsent'
import { Store } from '@/Core/Store/store'
import { updateUser } from '@/Core/Store/userSlice'
import { forgetKeptClip, keepCaption, keepClip, readKeptCaption, readKeptClip } from './keptClip'

jest.mock('@/Platform/files/files', () => ({
  makeLasting: async (file: string) => file.replace('cache', 'lasting'),
  deleteFile: jest.fn(),
}))

test('unposted recordings of the person and of their page are stored separately', async () => {
  Store.dispatch(updateUser({ token: 't', user: { user_id: 'u-nabila' } }))
  const clip = (path: string) => ({ path }) as FeelsClipParams
  const [own, page] = [{}, { pageId: 103 }]
  const caption = { text: 'For my friends', visibility: 'FRIENDS' }
  // The person's own recording, as older versions of the app stored it.
  keepUnsent('clip', 'u-nabila', { clip: clip('file:///lasting/roof.mp4'), caption })

  expect([readKeptClip(page), readKeptCaption(page)]).toEqual([undefined, { text: '' }])
  await keepClip(clip('file:///cache/hilsa.mp4'), page)
  keepCaption({ text: 'Hilsa' }, page)
  expect(readKeptClip(own)).toEqual(clip('file:///lasting/roof.mp4'))
  expect(readKeptCaption(own)).toEqual(caption)

  // The page's recording is posted after the person has switched back to themselves.
  forgetKeptClip('file:///lasting/hilsa.mp4')
  expect(readKeptClip(page)).toBeUndefined()
  expect(readUnsent('clip', 'u-nabila')).toMatchObject({ clip: clip('file:///lasting/roof.mp4') })
})
