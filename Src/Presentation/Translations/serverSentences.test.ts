import { readdirSync, readFileSync } from 'node:fs'
import path from 'node:path'
import { translateServerText } from './serverSentences'

test.each([
  ['This post is not available.', 'পোস্টটি আর নেই।'],
  ['You need 1000 followers to earn from your posts.', 'পোস্ট থেকে আয় করতে ১০০০ ফলোয়ার দরকার।'],
  ['Nabila $& follows Old Dhaka 7.', 'Nabila $& Old Dhaka 7 পেজটি ফলো করেছেন।'],
  ['Somebody accepted your offer.', 'কেউ একজন আপনার সাড়া গ্রহণ করেছেন।'],
  ['Promotion: two\nlines', 'প্রমোট: two\nlines'],
  ['constructor', 'constructor'],
  ['A sentence of tomorrow.', 'A sentence of tomorrow.'],
])('%p in Bengali', (english, bengali) => {
  expect(translateServerText(english, 'bn')).toBe(bengali)
  expect(translateServerText(english, 'en')).toBe(english)
})

/** Back-end files whose texts the app never shows: for staff, tests, samples and payment pages. */
const NOT_READ_IN_THE_APP =
  /\.test\.ts$|^(control|frame|media|outside)\/|\/seed\/|\/(seed\w*|payPages|answers|postEarnings)\.ts$/
/** Errors for requests that the app never sends. */
const NEVER_SENT = [
  'An event has no known type.',
  'Please choose where the campaign shows.',
  'Please send a list of events.',
  'This page takes no part in the chat.',
  'This activity could not be read.',
]

test('every text that the local server sends to users has a Bengali translation', () => {
  const root = path.join(__dirname, '../../../backend')
  const files = readdirSync(root, { recursive: true }).map(String)
  const sentences = files
    .filter((file) => file.endsWith('.ts') && !NOT_READ_IN_THE_APP.test(file))
    .flatMap((file) => [
      ...readFileSync(path.join(root, file), 'utf8').matchAll(
        /(['`])([A-Z{][^'`\n]* [^'`\n]*\.)\1/g,
      ),
    ])
    .map(([, , sentence = '']) => sentence.replace(/\$?{[^}]*}/g, '7'))
  expect(sentences.length).toBeGreaterThan(150)
  const unknown = sentences.filter((sentence) => translateServerText(sentence, 'bn') === sentence)
  expect(unknown.filter((sentence) => !NEVER_SENT.includes(sentence))).toEqual([])
})
