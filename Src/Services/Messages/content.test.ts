import { getMessageContentForSync, readContent } from './content'
import type { MessageContent } from './records'

const media = (fields: object) => `__tarntalk_media__:${JSON.stringify(fields)}`
const post = (fields: object) => `__tarntalk_post__:${JSON.stringify(fields)}`
const raw = (text: string): MessageContent => ({ kind: 'text', text })

it.each<[string, string, MessageContent]>([
  ['words', ' কেমন আছ? ', raw(' কেমন আছ? ')],
  [
    'a picture that moves',
    'https://x.test/a.GIF?s=1',
    { kind: 'gif', gifUrl: 'https://x.test/a.GIF?s=1' },
  ],
  [
    'one of a known service',
    'https://media.giphy.com/9',
    { kind: 'gif', gifUrl: 'https://media.giphy.com/9' },
  ],
  ['an address that only looks like one', 'https://x.test/a.gifts', raw('https://x.test/a.gifts')],
  ['words around an address', 'see https://x.test/a.gif', raw('see https://x.test/a.gif')],
  ['a photo', media({ kind: 'image', url: '/p.jpg' }), { kind: 'image', imageUrl: '/p.jpg' }],
  [
    'a voice note',
    media({ kind: 'voice', url: '/v.mp3', durationMs: 900 }),
    { kind: 'voice', voiceUrl: '/v.mp3', voiceDurationMs: 900 },
  ],
  [
    'a kind that is not known',
    media({ kind: 'video', url: '/v.mp4' }),
    raw(media({ kind: 'video', url: '/v.mp4' })),
  ],
  [
    'a photo without an address',
    media({ kind: 'image', url: ' ' }),
    { kind: 'lostImage', text: media({ kind: 'image', url: ' ' }) },
  ],
  [
    'a voice note without an address',
    media({ kind: 'voice', durationMs: 900 }),
    { kind: 'lostVoice', text: media({ kind: 'voice', durationMs: 900 }) },
  ],
  ['a broken record', '__tarntalk_post__:{"postId":', raw('__tarntalk_post__:{"postId":')],
  ['a post without an id', post({ authorName: 'A' }), raw(post({ authorName: 'A' }))],
  [
    'a post',
    post({ postId: 7, postDetails: '  ', authorName: ' Arif ' }),
    { kind: 'post', post: { postId: '7', authorName: 'Arif' } },
  ],
])('reads %s', (_, text, content) => {
  expect(readContent(text)).toEqual(content)
})

it('writes what it reads', () => {
  for (const text of [
    'হ্যাঁ',
    'https://x.test/a.gif',
    media({ kind: 'voice', url: '/v.mp3', durationMs: 900 }),
    media({ kind: 'image' }),
    post({ postId: 'po-1', postDetails: 'Rain' }),
  ])
    expect(getMessageContentForSync(readContent(text))).toBe(text)
})
