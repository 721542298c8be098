import type { Id } from '@/Core/types'

/** The header that says who calls; nothing for a guest. */
export const bearer = (token?: string | null): Record<string, string> =>
  token ? { Authorization: `Bearer ${token}` } : {}

/** An id as the server expects it in a body; none stays none. */
export const idText = (id?: Id | null): string | undefined =>
  id === undefined || id === null ? undefined : String(id)

type QueryValue = string | number | null | undefined

/** Adds the values to an address. Those that are missing or empty are left out; 0 is sent. */
export function withQuery(address: string, values: Record<string, QueryValue>): string {
  const pairs = Object.entries(values)
    .filter(([, value]) => value !== undefined && value !== null && value !== '')
    .map(([name, value]) => `${name}=${encodeURIComponent(String(value))}`)
  return pairs.length ? `${address}?${pairs.join('&')}` : address
}
