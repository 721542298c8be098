import { createHash } from 'node:crypto'

/** Replaces the package `expo-crypto` in the benchmark of encrypted replies, which runs in Node. */
export const CryptoDigestAlgorithm = { SHA256: 'sha256' }
export const digest = async (algorithm: string, bytes: Uint8Array) =>
  createHash(algorithm).update(bytes).digest()
// Only needed for encrypting, which the benchmark leaves to the back end's code.
export const getRandomBytes = undefined
