import { hmacSha256 } from './crypto'
import { computeHmac } from './signature'

const key = Uint8Array.from({ length: 32 }, (_, i) => i * 8)
const texts = ['', 'trn-sk-v1.বৃষ্টি', 'x'.repeat(100_000)]

test.each(texts)('the phone signs as the server does: %#', async (text) => {
  expect(await computeHmac(key, text)).toEqual(hmacSha256(key, text))
})

test('a long text is signed before the app handles the next event', async () => {
  const read: string[] = []
  const next = new Promise<void>((resolve) => {
    setImmediate(() => {
      read.push('short')
      resolve()
    })
  })
  computeHmac(key, 'x'.repeat(100_000)).then(() => read.push('long'))
  await next
  expect(read).toEqual(['long', 'short'])
})
