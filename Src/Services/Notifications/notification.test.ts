import { parseNotification } from './notification'

it.each([
  ['{"text":"রক্ত দেওয়ার আগে পানি খান","backgroundColor":"#a00"}', 'রক্ত দেওয়ার আগে পানি খান'],
  ['{"text":"","backgroundColor":"#a00"}', undefined],
  ['{ not a document', '{ not a document'],
  ['  Plain words', 'Plain words'],
])('a notice shows the words of a post that holds %s', (content, postText) => {
  expect(parseNotification({ id: 1, type: 'post_like', post: { content } })?.postText).toBe(
    postText,
  )
})
