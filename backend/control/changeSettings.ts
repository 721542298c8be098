import type { Fields } from '../frame/forms'

const isGroup = (value: unknown): value is Fields =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/**
 * Merges new values into the settings; fields that were not sent stay. Fields of a group can come
 * inside it or at the top level: `{ ads: { vatRate: 0 } }` or `{ vatRate: 0 }`.
 */
export function changeSettings(settings: Fields, fields: Fields): Fields {
  const groups = Object.values(settings).filter(isGroup)
  for (const [name, value] of Object.entries(fields)) {
    const container = name in settings ? settings : groups.find((group) => name in group)
    const current = (container ?? settings)[name]
    if (isGroup(current) && isGroup(value)) Object.assign(current, value)
    else (container ?? settings)[name] = value
  }
  return settings
}
