import { keepUnsent, readUnsent } from '@/Core/Storage/unsent'
import { Store } from '@/Core/Store/store'
import { updateUser } from '@/Core/Store/userSlice'
import { EMPTY_DRAFT } from './draft'
import {
  changeDraft,
  draftNameOf,
  dropDraft,
  flickDraftOf,
  readDraft,
  storyDraftOf,
} from './drafts'

test('what is written as a page lies apart from what the person writes themselves', () => {
  jest.useFakeTimers()
  Store.dispatch(updateUser({ token: 't', user: { user_id: 'u-nabila' } }))
  const left = { ...EMPTY_DRAFT, text: 'For my friends', visibility: 'FRIENDS' }
  // As the person left it before there were drafts for pages.
  keepUnsent('posts', 'u-nabila', { new: left, story: left })

  const [own, page] = [{}, { pageId: 103 }]
  expect(readDraft(draftNameOf(undefined, own))).toEqual(left)
  expect(readDraft(storyDraftOf(own))).toEqual(left)
  expect(readDraft(draftNameOf(undefined, page))).toEqual(EMPTY_DRAFT)

  changeDraft(draftNameOf('co-rain', page), { text: 'Hilsa' })
  changeDraft(flickDraftOf(page), { text: 'Gone with the camera' })
  dropDraft(draftNameOf(undefined, own))
  expect(readUnsent('posts', 'u-nabila')).toEqual({
    story: left,
    'page-103/contest-co-rain': { ...EMPTY_DRAFT, text: 'Hilsa' },
  })
})

test('a draft says how many of its photos are gone from the phone', async () => {
  jest.useRealTimers()
  const photos = [{ address: 'file:///caches/gone.jpg', kind: 'photo' }]
  keepUnsent('posts', 'u-tanvir', { new: { ...EMPTY_DRAFT, text: 'Kites', photos } })
  Store.dispatch(updateUser({ token: 't', user: { user_id: 'u-tanvir' } }))
  readDraft(draftNameOf(undefined, {}))
  await new Promise((done) => setTimeout(done, 50))
  expect(readDraft(draftNameOf(undefined, {}))).toMatchObject({ photos: [], lostPhotos: 1 })
})
