/**
 * Repairs the address of a playlist that came with a stray "/" or with the path of one of its parts
 * behind it. Any other address stays as it is; what is none gives nothing.
 */
export function normalizeVideoPlaybackUrl(value: unknown): string | undefined {
  const address = typeof value === 'string' ? value.trim() : ''
  if (!address) return undefined
  const end = address.search(/[?#]/)
  const path = end < 0 ? address : address.slice(0, end)
  return path.replace(/((?:^|\/)[^/]*\.m3u8)\/.*$/i, '$1') + address.slice(path.length)
}
