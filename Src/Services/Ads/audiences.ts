import { useSyncExternalStore } from 'react'
import { isRecord } from '@/Core/records'
import { readCache, writeCache } from '@/Core/Storage/caches/cacheStorage'
import { createListeners } from '@/Platform/listeners'
import type { AdTargeting } from './campaign'
import { newLocalId } from './promotion'
import { sanitizeTargeting } from './targeting'

/** An audience that a person has named, to use it again. */
export interface SavedAudience {
  id: string
  name: string
  targeting: AdTargeting
  /** Of its last change. */
  createdAt: string
}

/** Who chose the audience: the service, the person, or the person at an earlier time. */
export type AudienceMode = 'advantage' | 'manual' | 'saved'

const STORED_AS = 'ad_custom_audiences_v1'
const MOST = 16

const savedAudience = (stored: unknown): SavedAudience[] => {
  if (!isRecord(stored) || !stored.id || !stored.name) return []
  const { id, name, targeting, createdAt } = stored
  return [
    {
      id: String(id),
      name: String(name),
      targeting: sanitizeTargeting(targeting),
      createdAt: String(createdAt ?? ''),
    },
  ]
}

let read: { stored: unknown; audiences: SavedAudience[] } = { stored: null, audiences: [] }
const listeners = createListeners()

/** The last one saved comes first. */
export function readSavedAudiences(): SavedAudience[] {
  const stored = readCache<unknown>(STORED_AS)
  if (stored !== read.stored) {
    read = { stored, audiences: Array.isArray(stored) ? stored.flatMap(savedAudience) : [] }
  }
  return read.audiences
}

export const useSavedAudiences = (): SavedAudience[] =>
  useSyncExternalStore(listeners.add, readSavedAudiences)

/** Saves an audience in place of the one with its id or name. */
export function saveAudience(targeting: AdTargeting, name: string, id?: string): SavedAudience {
  const saved = {
    id: id || newLocalId('aud'),
    name,
    targeting: { ...targeting, audienceName: name },
    createdAt: new Date().toISOString(),
  }
  const others = readSavedAudiences().filter((one) => one.id !== saved.id && one.name !== name)
  writeCache(STORED_AS, [saved, ...others].slice(0, MOST))
  listeners.tell()
  return saved
}

export function inferAudienceMode({ audienceName, advantagePlus }: AdTargeting): AudienceMode {
  if (audienceName) return 'saved'
  return advantagePlus ? 'advantage' : 'manual'
}
