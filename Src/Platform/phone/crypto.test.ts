import { decryptAes, encryptAes, hmacSha256, randomBytes, sha256 } from './crypto'

const key = Uint8Array.from(Buffer.from(sha256('A'.repeat(43)), 'hex'))
const iv = new Uint8Array(16)
const base64 = (bytes: Uint8Array) => Buffer.from(bytes).toString('base64')

it('encrypts and decrypts texts like the server', () => {
  const sealed = encryptAes(key, iv, '{"a":"আ"}')
  expect(base64(sealed)).toBe('aubrxRPQP2eRAS87UQeJRg==')
  expect(base64(hmacSha256(key, `trn-ck-v1.${base64(iv)}.${base64(sealed)}`))).toBe(
    '0WoWUuBCi1dcSEkzVmnMWiAyWSeDVuSNacNpimR63Wc=',
  )
  expect(decryptAes(key, iv, sealed)).toBe('{"a":"আ"}')
})

it('refuses to decrypt data that was changed or is no text', () => {
  const sealed = encryptAes(key, iv, 'a text of more than one block')
  expect(() => decryptAes(key, iv, sealed.slice(0, 16))).toThrow()
  // A wrong initialisation vector turns the first letters into invalid UTF-8.
  expect(() => decryptAes(key, new Uint8Array(16).fill(0xff), sealed)).toThrow()
})

it('never gives the same random bytes twice', () => {
  expect(randomBytes(16)).toHaveLength(16)
  expect(randomBytes(16)).not.toEqual(randomBytes(16))
})
