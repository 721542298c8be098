import { appNavigationRef } from '@/Core/Navigation/appNavigationRef'
import { endSession } from '@/Core/Session/sessionNumber'
import { fileInfo } from '@/Platform/files/files'
import { EMPTY_DRAFT } from '@/Services/Posts/drafts/draft'
import { changeDraft, draftNameOf, readDraft } from '@/Services/Posts/drafts/drafts'
import type { UploadTask } from '@/Services/Uploads/uploadTask.types'
import { writeOn } from './writeOn'

jest.mock('@/Platform/files/files', () => ({
  ...jest.requireActual('@/Platform/files/files'),
  fileInfo: jest.fn(async () => ({ size: 1 })),
}))
jest.spyOn(appNavigationRef, 'navigate').mockImplementation(() => {})

const name = draftNameOf(undefined, {})
const task = {
  id: 'up-1',
  kind: 'post',
  input: { draft: { ...EMPTY_DRAFT, text: 'Rain' }, contest: {} },
  media: [{ address: 'file:///rain.jpg', kind: 'image' }],
} as unknown as UploadTask

test('a post that did not go out comes back to its writer, and to nobody who signs in meanwhile', async () => {
  changeDraft(name, { visibility: 'PRIVATE' })
  await writeOn(task)
  expect(readDraft(name)).toMatchObject({ text: 'Rain' })
  expect(readDraft(name).visibility).toBeUndefined()

  changeDraft(name, EMPTY_DRAFT)
  jest.mocked(fileInfo).mockImplementationOnce(async () => {
    endSession()
    return null
  })
  await writeOn(task)
  expect(readDraft(name).text).toBe('')
})
