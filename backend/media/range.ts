type Range = { first: number; last: number }

/**
 * The bytes that a `Range` header asks for: undefined for the whole file, 'outside' if they begin
 * after the end of the file. A header with several ranges gets the whole file.
 */
export const readRange = (
  header: string | undefined,
  size: number,
): Range | 'outside' | undefined => {
  const [, from = '', to = ''] = /^bytes=(\d*)-(\d*)$/.exec(header ?? '') ?? []
  if (!from && !to) return undefined
  const first = from ? Number(from) : Math.max(size - Number(to), 0)
  const last = from && to ? Math.min(Number(to), size - 1) : size - 1
  if (from && to && Number(to) < Number(from)) return undefined
  return first > last ? 'outside' : { first, last }
}
