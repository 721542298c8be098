import { authStorage } from '@/Platform/stores/stores'

export { authStorage }

const AUTH_KEYS = ['user', 'theme', 'isFirstTime']

/** Whether `storeData` puts this key into `authStorage`, which is encrypted on phones. */
export const isAuthKey = (key: string): boolean => AUTH_KEYS.includes(key)

function tryOrFallback<T>(operation: string, fallback: T, action: () => T): T {
  try {
    return action()
  } catch (error) {
    console.warn(`${operation} error:`, error)
    return fallback
  }
}

export const mmkvStoreData = (value: unknown, key: string): void =>
  tryOrFallback('mmkvStoreData', undefined, () => authStorage.set(key, JSON.stringify(value)))

export const mmkvGetData = <T = unknown>(key: string): T | null =>
  tryOrFallback<T | null>('mmkvGetData', null, () => {
    const text = authStorage.get(key)
    return text === undefined ? null : JSON.parse(text)
  })

export const mmkvRemoveItems = (keys: string[]): void =>
  tryOrFallback('mmkvRemoveItems', undefined, () => {
    for (const key of keys) authStorage.remove(key)
  })

export const clearAuthStorage = (): void =>
  tryOrFallback('clearAuthStorage', undefined, () => authStorage.clear())
