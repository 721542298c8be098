import { API_ENDPOINTS } from '@/Core/Network'
import { type Parser, parseBoolean, parseText, recordParser } from '@/Core/parsers'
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
const parseStrictBoolean: Parser<boolean> = (value) =>
  typeof value === 'boolean' ? value : undefined

const parseConfig = recordParser<AppVersionConfig>({
  minimumVersion: parseText,
  latestVersion: parseText,
  androidStoreUrl: parseText,
  storeUrl: parseText,
  message: parseText,
  regionControl: recordParser({
    enabled: parseBoolean,
    viewerCountryAllowed: parseStrictBoolean,
    blockTitle: parseText,
    blockMessage: parseText,
  }),
})

/** `null` when the server gives no usable response: the app then starts without this check. */
export async function fetchAppVersionConfig(): Promise<AppVersionConfig | null> {
  try {
    const response = await server.get(API_ENDPOINTS.app.version, {
      _ts: Date.now(),
    })
    return parseConfig(response) ?? null
  } catch {
    return null
  }
}

const versionNumbers = (version: string) =>
  version.split('.').map((part) => Number.parseInt(part, 10) || 0)

/** Whether a dotted version is the same as or later than another. */
export function isVersionAtLeast(version: string, required: string): boolean {
  const current = versionNumbers(version)
  const minimum = versionNumbers(required)
  for (let i = 0; i < Math.max(current.length, minimum.length); i++) {
    const difference = (current[i] ?? 0) - (minimum[i] ?? 0)
    if (difference) return difference > 0
  }
  return true
}
