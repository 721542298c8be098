import { resolveImageUrl } from './baseUrls'
import { sanitizeHeaderValue } from './deviceIdentity'
import { API_ENDPOINTS } from './endpoints'
import { decryptV2Payload, encryptV2Payload } from './envelope'
import {
  extractApiErrorMessage,
  getApiErrorFallbackMessage,
  normalizeTransportErrorMessage,
  RequestError,
  sanitizeApiErrorMessage,
} from './errors'

test.each([
  [7, '/api/v1/users/7'],
  ['u-nabila', '/api/v1/users/u-nabila'],
  ['../admin?x=1#y', '/api/v1/users/..%2Fadmin%3Fx%3D1%23y'],
  ['নাবিলা', `/api/v1/users/${encodeURIComponent('নাবিলা')}`],
])('the id %p stays one segment of its path', (id, path) => {
  expect(API_ENDPOINTS.users.byId(id)).toBe(path)
})
test.each(['', '.', '..'])('the id %p is refused', (id) => {
  expect(() => API_ENDPOINTS.users.byId(id)).toThrow()
})

test.each([
  ['media/a.jpg', 'https://api.tarnivel.test/media/a.jpg'],
  [' /media/a.jpg ', 'https://api.tarnivel.test/media/a.jpg'],
  ['https://cdn.test/a.jpg', 'https://cdn.test/a.jpg'],
  ['file:///caches/me.jpg', 'file:///caches/me.jpg'],
  ['  ', ''],
  [null, ''],
  [12, ''],
])('the picture address %p', (value, url) => {
  expect(resolveImageUrl(value)).toBe(url)
})

test.each([
  [503, '/api/v2/posts', /^Upload failed because/],
  [500, '/api/v2/posts', /^Server is temporarily/],
  [503, '/api/v2/posts?limit=3', /^Server is temporarily/],
  [503, '/api/v1/posts/po-tea/comments', /^Server is temporarily/],
  [413, '/api/v1/upload', /selected file/],
  [413, '/api/v1/users/1', /^The request is too large/],
  [429, undefined, /^Something went wrong/],
])('the sentence for %p on %p', (status, url, expected) => {
  expect(getApiErrorFallbackMessage(status, url)).toMatch(expected)
})

test.each([
  ['  Only friends can see this.  ', 'Only friends can see this.'],
  ['a < b', 'a < b'],
  ['<b>no</b>', 'fallback'],
  ['502 Bad Gateway', 'fallback'],
  ['x'.repeat(301), 'fallback'],
  [{ message: 'no' }, 'fallback'],
])('the server text %p is shown as %p', (text, expected) => {
  expect(sanitizeApiErrorMessage(text, 'fallback')).toBe(expected)
})

test('a lost connection gets a readable message', () => {
  const failure = new Error('Network request failed')
  expect(normalizeTransportErrorMessage(failure)).toMatch(/^Network error/)
  expect(normalizeTransportErrorMessage(failure, '/api/v1/upload/sessions')).toMatch(/^Upload/)
})
test('a failed upload is not taken for a lost connection', () => {
  const message = getApiErrorFallbackMessage(503, '/api/v1/posts')
  expect(normalizeTransportErrorMessage(new Error(message))).toBe(message)
})

test.each([
  [new RequestError('Not today.', 403), 'Not today.'],
  [new Error('Not today.'), 'Not today.'],
  [new TypeError('Failed to fetch'), expect.stringMatching(/^Network error/)],
  [{ response: { data: { message: 'Not today.' } } }, 'Not today.'],
  [new TypeError("Cannot read properties of undefined (reading 'id')"), 'fallback'],
])('what a person reads of %p', (failure, expected) => {
  expect(extractApiErrorMessage(failure, 'fallback')).toEqual(expected)
})

const encrypted = {
  encrypted: true,
  keyId: 'trn-sk-v1',
  iv: 'AAAAAAAAAAAAAAAAAAAAAA==',
  payload: 'oVdhxBBgPGeEKC1Gda6WF4d1roV24r5LYCMk7WEbHug=',
  mac: 'RqAOHevINSWlaCkX6mBLNx1v+i91/TE0AZ8Agt/v89E=',
}
test('encrypted replies are decrypted, and refused if they were changed', async () => {
  expect(await decryptV2Payload(encrypted)).toEqual({ success: true })
  const unencrypted = { ...encrypted, encrypted: false }
  expect(await decryptV2Payload(unencrypted)).toEqual(unencrypted)
  const changed = [{ keyId: 'trn-ck-v1' }, { mac: 'RqAO' }, { payload: encrypted.iv }]
  for (const change of changed) {
    await expect(decryptV2Payload({ ...encrypted, ...change })).rejects.toThrow('encrypted')
  }
})
test('each encrypted request has its own initialisation vector', () => {
  const [first, second] = [encryptV2Payload({ a: 'আ' }), encryptV2Payload({ a: 'আ' })]
  expect(first.keyId).toBe('trn-ck-v1')
  expect(first.iv).not.toBe(second.iv)
})

test.each([
  ['Samsung\tGalaxy • A5é', 99, 'SamsungGalaxy - A5e'],
  ['Phone® Ø', 99, 'Phone'],
  ['মডেল', 99, ''],
  ['x'.repeat(80), 64, 'x'.repeat(64)],
])('the header text %p', (text, maxLength, expected) => {
  expect(sanitizeHeaderValue(text, maxLength)).toBe(expected)
})
