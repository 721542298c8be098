/**
 * HMAC-SHA-256, for texts that are long. It is there before the app hears of anything else, so that replies
 * are read in the order in which they come.
 */
export type SignatureOf = (key: Uint8Array, text: string) => Promise<Uint8Array>
