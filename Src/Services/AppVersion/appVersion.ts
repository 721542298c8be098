import { API_ENDPOINTS } from '@/Core/Network'
import { flag, type Reader, recordOf, text } from '@/Core/readers'
import { server } from '@/Services/server'

/** Which versions the server accepts, the store's URLs, and whether the app serves this region. */
export interface AppVersionConfig {
  minimumVersion?: string
  latestVersion?: string
  androidStoreUrl?: string
  storeUrl?: string
  message?: string
  regionControl?: {
    enabled?: boolean
    viewerCountryAllowed?: boolean
    blockTitle?: string
    blockMessage?: string
  }
}

/** Ignores anything but booleans: only a real `false` may block a region. */
const plain: Reader<boolean> = (value) => (typeof value === 'boolean' ? value : undefined)

const configIn = recordOf<AppVersionConfig>({
  minimumVersion: text,
  latestVersion: text,
  androidStoreUrl: text,
  storeUrl: text,
  message: text,
  regionControl: recordOf({
    enabled: flag,
    viewerCountryAllowed: plain,
    blockTitle: text,
    blockMessage: text,
  }),
})

/** `null` when the server gives no usable answer: the app then starts without this check. */
export async function fetchAppVersionConfig(): Promise<AppVersionConfig | null> {
  try {
    const reply = await server.get(API_ENDPOINTS.app.version, {
      _ts: Date.now(),
    })
    return configIn(reply) ?? null
  } catch {
    return null
  }
}

const numbersOf = (version: string) =>
  version.split('.').map((part) => Number.parseInt(part, 10) || 0)

/** Whether a dotted version is the same as or later than another. */
export function isVersionAtLeast(version: string, required: string): boolean {
  const own = numbersOf(version)
  const other = numbersOf(required)
  for (let at = 0; at < Math.max(own.length, other.length); at++) {
    const difference = (own[at] ?? 0) - (other[at] ?? 0)
    if (difference) return difference > 0
  }
  return true
}
