import type { UploadTask } from '@/Services/Uploads/uploadTask.types'
import { bannerTask } from './bannerTask'

const task = (id: string, fields: Partial<UploadTask>) => ({ id, ...fields }) as UploadTask
const post = task('post', { kind: 'post', status: 'uploading' })
const story = task('story', { kind: 'story', status: 'processing' })
const failed = task('failed', { kind: 'post', status: 'failed' })

it.each<[string, UploadTask[], string[], string | undefined]>([
  ['posts under way have their notice alone', [post, story], [], undefined],
  ['the latest story', [story, post], [], 'story'],
  ['not the one that was hidden', [story], ['story'], undefined],
  ['what failed comes first', [story, post, failed], [], 'failed'],
])('shows %s', (_, tasks, hidden, shown) => {
  expect(bannerTask(tasks, new Set(hidden)).task?.id).toBe(shown)
})
