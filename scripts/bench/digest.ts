import { createHash } from 'node:crypto'

/** The phone's own digest, as its package gives it to the app. */
export const CryptoDigestAlgorithm = { SHA256: 'sha256' }
export const digest = async (algorithm: string, bytes: Uint8Array) =>
  createHash(algorithm).update(bytes).digest()
// Only sealing needs random bytes.
export const getRandomBytes = undefined
