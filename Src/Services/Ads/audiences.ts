import { useSyncExternalStore } from 'react'
import { isRecord } from '@/Core/records'
import { readCache, writeCache } from '@/Core/Storage/caches/cacheStorage'
import { createListeners } from '@/Platform/listeners'
import type { AdTargeting } from './campaign'
import { newLocalId } from './promotion'
import { sanitizeTargeting } from './targeting'

/** An audience that the person has saved under a name, to use it again. */
export interface SavedAudience {
  id: string
  name: string
  targeting: AdTargeting
  /** When it was last saved. */
  createdAt: string
}

/** How the audience was chosen: by the service, by the person, or from the saved audiences. */
export type AudienceMode = 'advantage' | 'manual' | 'saved'

const CACHE_KEY = 'ad_custom_audiences_v1'
const MAX_SAVED = 16

/** Returns a list for `flatMap`: empty if the stored value is unusable. */
const parseSavedAudience = (stored: unknown): SavedAudience[] => {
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

let cache: { stored: unknown; audiences: SavedAudience[] } = { stored: null, audiences: [] }
const listeners = createListeners()

/** The saved audiences, the last saved first. */
export function readSavedAudiences(): SavedAudience[] {
  const stored = readCache<unknown>(CACHE_KEY)
  if (stored !== cache.stored) {
    cache = { stored, audiences: Array.isArray(stored) ? stored.flatMap(parseSavedAudience) : [] }
  }
  return cache.audiences
}

export const useSavedAudiences = (): SavedAudience[] =>
  useSyncExternalStore(listeners.add, readSavedAudiences)

function storeAudienceFirst(
  { name, targeting, id }: Pick<SavedAudience, 'id' | 'name' | 'targeting'>,
  shouldKeep: (other: SavedAudience) => boolean,
): SavedAudience {
  const saved = {
    id,
    name,
    targeting: { ...targeting, audienceName: name },
    createdAt: new Date().toISOString(),
  }
  writeCache(CACHE_KEY, [saved, ...readSavedAudiences().filter(shouldKeep)].slice(0, MAX_SAVED))
  listeners.notify()
  return saved
}

/** Updates the saved audience that has this id, or adds one. Others of the same name stay. */
export const saveAudience = (
  targeting: AdTargeting,
  name: string,
  id = newLocalId('aud'),
): SavedAudience => storeAudienceFirst({ id, name, targeting }, (other) => other.id !== id)

/**
 * Overwrites the saved audience of this name. Keeps its id, by which an open promotion form refers
 * to it.
 */
export function overwriteAudience(targeting: AdTargeting, name: string): SavedAudience {
  const isNamesake = (other: SavedAudience) => other.name === name
  const id = readSavedAudiences().find(isNamesake)?.id ?? newLocalId('aud')
  return storeAudienceFirst({ id, name, targeting }, (other) => !isNamesake(other))
}

/**
 * Finds the saved audience that a promotion names. If several share the name, only one with the
 * same targeting counts.
 */
export function findSavedAudience(targeting: AdTargeting): SavedAudience | undefined {
  const json = JSON.stringify(sanitizeTargeting(targeting))
  const namesakes = readSavedAudiences().filter(({ name }) => name === targeting.audienceName)
  return namesakes.length > 1
    ? namesakes.find((audience) => JSON.stringify(audience.targeting) === json)
    : namesakes[0]
}

/** Returns "Students", or "Students (2)" if that name is taken. */
export function uniqueAudienceName(baseName: string): string {
  const takenNames = new Set(readSavedAudiences().map(({ name }) => name))
  let name = baseName
  for (let number = 2; takenNames.has(name); number++) name = `${baseName} (${number})`
  return name
}

export function inferAudienceMode({ audienceName, advantagePlus }: AdTargeting): AudienceMode {
  if (audienceName) return 'saved'
  return advantagePlus ? 'advantage' : 'manual'
}
