import { hmacSha256 } from './crypto'
import type { ComputeHmac } from './signature.types'

// In JavaScript, as browsers have native digests only on secure pages.
export const computeHmac: ComputeHmac = async (key, text) => hmacSha256(key, text)
