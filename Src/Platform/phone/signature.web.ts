import { hmacSha256 } from './crypto'
import type { SignatureOf } from './signature.types'

// Browsers have digests of their own only on secure pages.
export const signatureOf: SignatureOf = async (key, text) => hmacSha256(key, text)
