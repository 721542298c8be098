import type { UploadTask } from '@/Services/Uploads/uploadTask.types'
import { bannerTask } from './bannerTask'

const task = (id: string, fields: Partial<UploadTask>) => ({ id, ...fields }) as UploadTask
const post = task('post', { kind: 'post', status: 'uploading' })
const story = task('story', { kind: 'story', status: 'processing' })
const failed = task('failed', { kind: 'post', status: 'failed' })

it.each<[string, UploadTask[], string[], string | undefined, boolean]>([
  ['no post under way, which has its notice', [post, story], [], undefined, false],
  ['the latest story', [story, post], [], 'story', false],
  ['no story that was hidden', [story], ['story'], undefined, false],
  ['first what failed', [story, post, failed], [], 'failed', false],
  ['what failed also when it was hidden, but small', [post, failed], ['failed'], 'failed', true],
])('shows %s', (_, tasks, hidden, shown, isFolded) => {
  const { task: found, ...rest } = bannerTask(tasks, new Set(hidden))
  expect([found?.id, rest.isFolded]).toEqual([shown, isFolded])
})
