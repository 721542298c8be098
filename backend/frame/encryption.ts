/*
 * Seals text with AES-256-CBC and an HMAC, opens such bodies again, and signs device headers.
 * `decrypt` mirrors `encrypt`: both derive the key from the passphrase and compute the MAC over
 * the same three fields, so a change to one must be made in the other.
 */
import {
  createCipheriv,
  createDecipheriv,
  createHash,
  createHmac,
  randomBytes,
  timingSafeEqual,
} from 'node:crypto'
import { HttpError } from './httpError'

type EncryptedBody = { keyId: string; iv: string; payload: string; mac: string }

export const requestKeyId = 'trn-ck-v1'
export const responseKeyId = 'trn-sk-v1'

/**
 * SHA-256 yields 32 bytes for a passphrase of any length, exactly the key size that `aes-256-cbc`
 * needs.
 */
const deriveKey = (passphrase: string) => createHash('sha256').update(passphrase).digest()

const computeMac = (key: Buffer, body: Omit<EncryptedBody, 'mac'>) =>
  createHmac('sha256', key).update(`${body.keyId}.${body.iv}.${body.payload}`).digest('base64')

/**
 * A fresh `iv` makes equal texts encrypt differently; passing one makes the result repeatable.
 */
export function encrypt(text: string, keyId: string, passphrase: string, iv = randomBytes(16)) {
  const key = deriveKey(passphrase)
  const cipher = createCipheriv('aes-256-cbc', key, iv)
  const payload = Buffer.concat([cipher.update(text, 'utf8'), cipher.final()]).toString('base64')
  const body = { keyId, iv: iv.toString('base64'), payload }
  return { ...body, mac: computeMac(key, body) }
}

export function decrypt(body: unknown, keyId: string, passphrase: string): string {
  const { iv, payload, mac, keyId: sentKeyId } = (body ?? {}) as Partial<EncryptedBody>
  const isComplete =
    typeof iv === 'string' && typeof payload === 'string' && typeof mac === 'string'
  if (!isComplete || sentKeyId !== keyId)
    throw new HttpError(400, 'This request is not sealed properly.')
  const key = deriveKey(passphrase)
  // Checked before deciphering, so that an altered body is refused here with a 400.
  if (!isSameSecret(mac, computeMac(key, { keyId, iv, payload })))
    throw new HttpError(400, 'The seal of this request is broken.')
  const decipher = createDecipheriv('aes-256-cbc', key, Buffer.from(iv, 'base64'))
  const bytes = Buffer.from(payload, 'base64')
  return Buffer.concat([decipher.update(bytes), decipher.final()]).toString('utf8')
}

/** The signature in a device's headers. It shows that a build of this app sent the request. */
export const deviceSignature = (deviceId: string, time: string, passphrase: string) =>
  createHmac('sha256', passphrase).update(`${deviceId}:${time}`).digest('hex')

/** Compares secrets in constant time, so that response times give no hint. */
export function isSameSecret(first: string, second: string): boolean {
  // `timingSafeEqual` throws on inputs of unequal length, while these digests always have 32
  // bytes.
  const [a, b] = [first, second].map((text) => createHash('sha256').update(text).digest())
  return a !== undefined && b !== undefined && timingSafeEqual(a, b)
}
