import { settings } from '@/Core/settings'
import { decryptAes, encryptAes, hmacSha256, randomBytes, sha256 } from '@/Platform/phone/crypto'
import { computeHmac } from '@/Platform/phone/signature'
import { fromBase64, fromHex, toBase64 } from './bytes'

const REQUEST_KEY_ID = 'trn-ck-v1'
const RESPONSE_KEY_ID = 'trn-sk-v1'

interface V2RequestEnvelope {
  keyId: string
  iv: string
  payload: string
  mac: string
}

interface V2ResponseEnvelope extends V2RequestEnvelope {
  encrypted: true
}

/** Derives the key from its passphrase on first use and caches it. */
const lazyKey = (passphrase: string) => {
  let key: Uint8Array | undefined
  return () => {
    key ??= fromHex(sha256(passphrase))
    return key
  }
}
const requestKey = lazyKey(settings.clientPassphrase)
const responseKey = lazyKey(settings.serverPassphrase)

export const isV2Url = (url: string): boolean => url.includes('/api/v2/')

function getSecureRandomBytes(count: number): Uint8Array | null {
  try {
    return randomBytes(count)
  } catch {
    return null
  }
}

/** For phones without secure random numbers: the vector must be new each time, but not secret. */
function insecureVector(): Uint8Array {
  let state = (Date.now() ^ Math.floor(Math.random() * 2 ** 32)) >>> 0
  return Uint8Array.from({ length: 16 }, () => {
    state = (Math.imul(state, 1664525) + 1013904223) >>> 0
    return (state ^ Math.floor(Math.random() * 256)) & 255
  })
}

const signedText = ({ keyId, iv, payload }: Partial<V2RequestEnvelope>) =>
  `${keyId}.${iv}.${payload}`

export function encryptV2Payload(body: unknown): V2RequestEnvelope {
  const vector = getSecureRandomBytes(16) ?? insecureVector()
  const iv = toBase64(vector)
  const payload = toBase64(encryptAes(requestKey(), vector, JSON.stringify(body ?? {})))
  const envelope = { keyId: REQUEST_KEY_ID, iv, payload }
  return { ...envelope, mac: toBase64(hmacSha256(requestKey(), signedText(envelope))) }
}

/** Verifies and decrypts a response; returns an unencrypted one unchanged. */
export async function decryptV2Payload(response: unknown): Promise<unknown> {
  const envelope = response as Partial<V2ResponseEnvelope> | null | undefined
  if (!envelope?.encrypted) return response
  if (envelope.keyId !== RESPONSE_KEY_ID) throw new Error('Unknown encrypted response key')
  if (toBase64(await computeHmac(responseKey(), signedText(envelope))) !== envelope.mac) {
    throw new Error('Invalid encrypted response signature')
  }
  const text = decryptAes(
    responseKey(),
    fromBase64(envelope.iv ?? ''),
    fromBase64(envelope.payload ?? ''),
  )
  return text ? JSON.parse(text) : {}
}
