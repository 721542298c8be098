import { authStorage } from '@/Core/Storage/authStorage'
import { generalStorage } from '@/Platform/stores/stores'

const OLD_KEYS = ['user', 'theme', 'isFirstTime']

function isJson(text: string): boolean {
  try {
    JSON.parse(text)
    return true
  } catch {
    return false
  }
}

/**
 * Moves session, theme and first-run flag from the general storage, where older versions kept them.
 * Never overwrites a newer value. Unreadable ones are deleted, or every start would try them again.
 */
export async function migrateAuthFromAsyncStorage(): Promise<void> {
  try {
    const texts = await Promise.all(OLD_KEYS.map((key) => generalStorage.get(key)))
    const storedKeys = OLD_KEYS.filter((key, index) => {
      const text = texts[index]
      if (text === null || text === undefined) return false
      if (authStorage.get(key) === undefined && isJson(text)) authStorage.set(key, text)
      return true
    })
    if (storedKeys.length) await generalStorage.remove(...storedKeys)
  } catch (error) {
    console.warn('migrateAuthFromAsyncStorage error:', error)
  }
}
