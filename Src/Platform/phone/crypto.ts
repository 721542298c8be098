import { cbc } from '@noble/ciphers/aes.js'
import { hmac } from '@noble/hashes/hmac.js'
import { sha256 as hash } from '@noble/hashes/sha2.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
import { getRandomBytes } from 'expo-crypto'

export function randomBytes(count: number): Uint8Array {
  return getRandomBytes(count)
}

/** Returns the hash as hexadecimal digits. */
export function sha256(text: string): string {
  return bytesToHex(hash(utf8ToBytes(text)))
}

export function hmacSha256(key: Uint8Array, text: string): Uint8Array {
  return hmac(hash, key, utf8ToBytes(text))
}

/** AES-CBC with PKCS#7 padding; a key of 32 bytes makes it AES-256. */
export function encryptAes(key: Uint8Array, iv: Uint8Array, text: string): Uint8Array {
  return cbc(key, iv).encrypt(utf8ToBytes(text))
}

/** Throws on bad padding and on bytes that are not valid UTF-8. */
export function decryptAes(key: Uint8Array, iv: Uint8Array, bytes: Uint8Array): string {
  return new TextDecoder('utf-8', { fatal: true }).decode(cbc(key, iv).decrypt(bytes))
}
