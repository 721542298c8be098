/**
 * Repairs a playlist URL that has a stray "/" or the path of a segment after ".m3u8". Other URLs
 * stay as they are; `undefined` if there is none.
 */
export function normalizeVideoPlaybackUrl(value: unknown): string | undefined {
  const url = typeof value === 'string' ? value.trim() : ''
  if (!url) return undefined
  const end = url.search(/[?#]/)
  const path = end < 0 ? url : url.slice(0, end)
  return path.replace(/((?:^|\/)[^/]*\.m3u8)\/.*$/i, '$1') + url.slice(path.length)
}
