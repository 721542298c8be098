import { utf8ToBytes } from '@noble/hashes/utils.js'
import { CryptoDigestAlgorithm, digest } from 'expo-crypto'
import type { ComputeHmac } from './signature.types'

const BLOCK = 64
const INNER = 0x36
const OUTER = 0x5c

async function hashWithPad(key: Uint8Array, pad: number, bytes: Uint8Array): Promise<Uint8Array> {
  const padded = new Uint8Array(BLOCK + bytes.length).fill(pad, 0, BLOCK)
  key.forEach((byte, i) => {
    padded[i] = byte ^ pad
  })
  padded.set(bytes, BLOCK)
  return new Uint8Array(await digest(CryptoDigestAlgorithm.SHA256, padded))
}

// Uses native digests: in JavaScript they take most of the time needed to decrypt a long reply.
export const computeHmac: ComputeHmac = async (key, text) =>
  hashWithPad(key, OUTER, await hashWithPad(key, INNER, utf8ToBytes(text)))
