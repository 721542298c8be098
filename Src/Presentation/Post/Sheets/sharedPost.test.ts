import type { FeedItem } from '@/Services/Posts/reading/records'
import { postShareLink } from '@/Services/Posts/sending/shareLink'
import { sharedPost } from './sharedPost'

const original = { postDetails: 'The ferry', images: ['ferry.jpg'] }

test.each<[string, object, string, string[]]>([
  [
    'its own',
    { postDetails: 'Look', images: ['a.jpg'], originalPost: original },
    'Look',
    ['a.jpg'],
  ],
  [
    'those of the post it shares',
    { images: [], originalPost: original },
    'The ferry',
    ['ferry.jpg'],
  ],
  ['the cover of a short video', { feelsData: { videoThumbnail: 'v.jpg' } }, '', ['v.jpg']],
  ['the front of a flick', { flickData: { frontImage: 'f.jpg' } }, '', ['f.jpg']],
])('a shared post shows its text and pictures: %s', (_, post, text, images) => {
  expect(sharedPost({ userDetails: {}, ...post } as FeedItem)).toMatchObject({
    postDetails: text,
    images,
  })
})

test('a link says how the post is to be opened', () => {
  expect(postShareLink(42, 'feels')).toMatch(/\/post\/42\?template=feels$/)
})
