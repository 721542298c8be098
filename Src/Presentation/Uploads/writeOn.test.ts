import { appNavigationRef } from '@/Core/Navigation/appNavigationRef'
import { endSession } from '@/Core/Session/sessionNumber'
import { localCopy } from '@/Platform/files/files'
import { EMPTY_DRAFT } from '@/Services/Posts/drafts/draft'
import { changeDraft, draftNameOf, readDraft } from '@/Services/Posts/drafts/drafts'
import type { UploadTask } from '@/Services/Uploads/uploadTask.types'
import { writeOn } from './writeOn'

jest.mock('@/Platform/files/files', () => ({
  ...jest.requireActual('@/Platform/files/files'),
  localCopy: jest.fn(async (address: string) => address),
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
  await writeOn(task)
  expect(readDraft(name).text).toBe('Rain')

  changeDraft(name, EMPTY_DRAFT)
  jest.mocked(localCopy).mockImplementationOnce(async (address) => {
    endSession()
    return address
  })
  await writeOn(task)
  expect(readDraft(name).text).toBe('')
})
