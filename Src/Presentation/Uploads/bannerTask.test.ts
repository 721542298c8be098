import type { UploadTask } from '@/Services/Uploads/uploadTask.types'
import { bannerKey, pickBannerTask } from './bannerTask'

const task = (id: string, fields: Partial<UploadTask>) => ({ id, ...fields }) as UploadTask
const post = task('post', { kind: 'post', status: 'uploading', message: { text: 'starting' } })
const story = task('story', { ...post, id: 'story', kind: 'story' })
const failed = task('failed', { ...post, id: 'failed', status: 'failed' })
const waiting = task('story', { ...story, message: { text: 'waitingForNetwork' } })

it.each<[string, UploadTask[], UploadTask[], string | undefined, boolean]>([
  ['no running post, which has a notification', [post, story], [], undefined, false],
  [
    'a post that waits for a network',
    [{ ...post, message: { text: 'waitingForNetwork' } }],
    [],
    'post',
    false,
  ],
  ['the latest story', [story, post], [], 'story', false],
  ['no story that was hidden', [story], [story], undefined, false],
  ['a story that waits, though its news was hidden', [waiting], [story], 'story', false],
  ['first what failed', [story, post, failed], [], 'failed', false],
  ['what failed also when it was hidden, but small', [post, failed], [failed], 'failed', true],
  [
    'in full what failed after its news was hidden',
    [{ ...story, status: 'failed' }],
    [story],
    'story',
    false,
  ],
])('shows %s', (_, tasks, hidden, shown, isFolded) => {
  const { task: bannerUpload, ...rest } = pickBannerTask(
    tasks,
    new Set(hidden.map(bannerKey)),
    true,
  )
  expect([bannerUpload?.id, rest.isCollapsed]).toEqual([shown, isFolded])
})

it('shows a running post if the phone shows no notifications', () => {
  expect(pickBannerTask([post, story], new Set(), false).task).toBe(post)
})
