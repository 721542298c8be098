import { API_ENDPOINTS } from '@/Core/Network'
import type { Id } from '@/Core/types'
import { type Query, rawServer, server } from '@/Services/server'
import {
  findSoundRecords,
  type MusicDetails,
  type MusicList,
  mapMusicDetails,
  parseSounds,
} from './mapMusic'

interface MusicQuery {
  limit?: number
  offset?: number
  search?: string
}

const DEFAULT_LIMIT = 20
const PATHS = [API_ENDPOINTS.music.list, API_ENDPOINTS.music.tracks, API_ENDPOINTS.music.base]

const isSignedOut = (error: unknown) => (error as { statusCode?: number }).statusCode === 401

/**
 * One page of the catalogue of sounds. If an endpoint fails, tries the next one. Throws the last
 * error if all fail, and a 401 at once.
 */
export async function fetchMusicList({
  limit,
  offset,
  search = '',
}: MusicQuery): Promise<MusicList> {
  const text = search.trim()
  const query: Query = { limit, offset, search: text, q: text }
  let lastError: unknown
  for (const path of PATHS) {
    try {
      const response = await rawServer.get(path, query)
      const soundRecords = findSoundRecords(response)
      return {
        sounds: parseSounds(soundRecords),
        receivedCount: soundRecords.length,
        hasMore: readHasMore(response) ?? soundRecords.length >= (limit || DEFAULT_LIMIT),
      }
    } catch (error) {
      if (isSignedOut(error)) throw error
      lastError = error
    }
  }
  throw lastError
}

function readHasMore({ hasMore, pagination }: Record<string, unknown>): boolean | undefined {
  const value = hasMore ?? (pagination as { hasMore?: unknown } | undefined)?.hasMore
  return typeof value === 'boolean' ? value : undefined
}

/** One sound with a page of the videos that use it. `soundId`: its number or its key. */
export async function fetchMusicDetails(
  soundId: Id,
  { limit, offset }: Omit<MusicQuery, 'search'>,
): Promise<MusicDetails> {
  const path = API_ENDPOINTS.music.detail(soundId)
  return mapMusicDetails(await server.get(path, { limit, offset }))
}

export const CLAIM_REASONS = [
  'I own this audio',
  'Used without permission',
  'Wrong owner attribution',
  'Other copyright issue',
] as const

export interface MusicClaim {
  /** The value for the server; the form shows a translated text. */
  reason: (typeof CLAIM_REASONS)[number]
  description?: string
  contactInfo?: string
}

export async function submitMusicClaim(
  soundId: Id,
  { reason, description, contactInfo }: MusicClaim,
): Promise<void> {
  await server.post(API_ENDPOINTS.music.claim(soundId), {
    reason,
    description: description?.trim() || undefined,
    contactInfo: contactInfo?.trim() || undefined,
  })
}
