/**
 * Repairs a playlist URL that has a stray "/" or the path of a segment after ".m3u8". Other URLs
 * stay as they are; `undefined` if there is none.
 */
export function normalizeVideoPlaybackUrl(value: unknown): string | undefined {
  const address = typeof value === 'string' ? value.trim() : ''
  if (!address) return undefined
  const end = address.search(/[?#]/)
  const path = end < 0 ? address : address.slice(0, end)
  return path.replace(/((?:^|\/)[^/]*\.m3u8)\/.*$/i, '$1') + address.slice(path.length)
}
