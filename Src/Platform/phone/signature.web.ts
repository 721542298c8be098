import { hmacSha256 } from './crypto'
import type { SignatureOf } from './signature.types'

// In JavaScript, as browsers have native digests only on secure pages.
export const signatureOf: SignatureOf = async (key, text) => hmacSha256(key, text)
