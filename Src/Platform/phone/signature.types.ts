/**
 * HMAC-SHA-256 for long texts. Resolves before the app handles another event, so that replies are
 * read in the order in which they arrive.
 */
export type ComputeHmac = (key: Uint8Array, text: string) => Promise<Uint8Array>
