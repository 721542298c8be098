import { listParser, parseBoolean, parseNumber, parseText } from '@/Core/parsers'
import { type AnyRecord, isRecord } from '@/Core/records'
import type { AdAge, AdPlacement, AdTargeting } from './campaign'
import { AD_PLACEMENT_OPTIONS, parseOption } from './options'

/** The location name that stands for all countries. */
export const GLOBAL = 'Global'

/** Large cities to choose from, under the names that are stored and sent. */
export const REGIONS = [
  'Dhaka, Bangladesh',
  'Chattogram, Bangladesh',
  'Sylhet, Bangladesh',
  'Rajshahi, Bangladesh',
  'Khulna, Bangladesh',
  'Barishal, Bangladesh',
] as const

export const AGES = { youngest: 13, oldest: 65 }
export const RADIUS_LIMITS_KM = { min: 10, max: 200 }
export const DEFAULT_RADIUS_KM = 25
export const MAX_INTERESTS = 12
const MAX_CATEGORIES = 50

export const clamp = (min: number, value: number, max: number): number =>
  Math.min(max, Math.max(min, value))

const integer = (value: unknown, fallback: number) => Math.round(parseNumber(value) ?? fallback)
const trimmed = (value: unknown) => parseText(value)?.trim() ?? ''
const distinct = <T>(list: T[], max: number) => [...new Set(list)].slice(0, max)

const sanitizeRadius = (km: unknown): number =>
  clamp(RADIUS_LIMITS_KM.min, integer(km, DEFAULT_RADIUS_KM), RADIUS_LIMITS_KM.max)

export function sanitizeAge(value: unknown): AdAge {
  const { mode, minAge, maxAge }: AnyRecord = isRecord(value) ? value : {}
  const youngest = clamp(AGES.youngest, integer(minAge, 18), AGES.oldest)
  const oldest = clamp(youngest, integer(maxAge, 45), AGES.oldest)
  return mode === 'below'
    ? { mode, minAge: AGES.youngest, maxAge: oldest }
    : { mode: mode === 'upto' ? mode : 'range', minAge: youngest, maxAge: oldest }
}

/** Reads an audience that was sent or stored. Missing and invalid fields get defaults. */
export function sanitizeTargeting(value: unknown): AdTargeting {
  const raw: AnyRecord = isRecord(value) ? value : {}
  const names = (listParser(parseText)(raw.interests) ?? [])
    .map((name) => name.trim())
    .filter(Boolean)
  const ids = (listParser(parseNumber)(raw.categoryIds) ?? [])
    .filter((id) => id > 0)
    .map(Math.round)
  const audienceName = trimmed(raw.audienceName)
  const locationName = trimmed(raw.locationName) || GLOBAL
  return {
    locationName,
    locationQuery: trimmed(raw.locationQuery),
    radiusKm: isGlobal({ locationName }) ? RADIUS_LIMITS_KM.max : sanitizeRadius(raw.radiusKm),
    gender: raw.gender === 'men' || raw.gender === 'women' ? raw.gender : 'all',
    interests: distinct(names, MAX_INTERESTS),
    categoryIds: distinct(ids, MAX_CATEGORIES),
    ...(audienceName && { audienceName }),
    advantagePlus: parseBoolean(raw.advantagePlus) ?? true,
    age: sanitizeAge(raw.age),
  }
}

/** The valid placements without duplicates; only the feed if there are none. */
export function sanitizePlacements(value: unknown): AdPlacement[] {
  const placements = (Array.isArray(value) ? value : [])
    .map((key) => parseOption(AD_PLACEMENT_OPTIONS, key))
    .filter((key) => key !== undefined)
  return placements.length ? distinct(placements, placements.length) : ['feed']
}

export const isGlobal = ({ locationName }: Pick<AdTargeting, 'locationName'>): boolean =>
  locationName.trim().toLowerCase() === GLOBAL.toLowerCase()
