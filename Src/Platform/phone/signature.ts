import { utf8ToBytes } from '@noble/hashes/utils.js'
import { CryptoDigestAlgorithm, digest } from 'expo-crypto'
import type { SignatureOf } from './signature.types'

const BLOCK = 64
const INNER = 0x36
const OUTER = 0x5c

async function digestOf(key: Uint8Array, pad: number, bytes: Uint8Array): Promise<Uint8Array> {
  const whole = new Uint8Array(BLOCK + bytes.length).fill(pad, 0, BLOCK)
  key.forEach((byte, at) => {
    whole[at] = byte ^ pad
  })
  whole.set(bytes, BLOCK)
  return new Uint8Array(await digest(CryptoDigestAlgorithm.SHA256, whole))
}

// Uses native digests: in JavaScript they take most of the time needed to decrypt a long reply.
export const signatureOf: SignatureOf = async (key, text) =>
  digestOf(key, OUTER, await digestOf(key, INNER, utf8ToBytes(text)))
