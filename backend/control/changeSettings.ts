import type { Fields } from '../frame/forms'

const isGroup = (value: unknown): value is Fields =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/**
 * Lays new values over the settings. A field may be named alone, as the app gets it, also when it
 * belongs to a group; a whole group only changes what it names.
 */
export function changeSettings(settings: Fields, fields: Fields): Fields {
  const groups = Object.values(settings).filter(isGroup)
  for (const [name, value] of Object.entries(fields)) {
    const home = name in settings ? settings : groups.find((group) => name in group)
    const present = (home ?? settings)[name]
    if (isGroup(present) && isGroup(value)) Object.assign(present, value)
    else (home ?? settings)[name] = value
  }
  return settings
}
