import { authStorage } from '@/Platform/stores/stores'

export { authStorage }

const AUTH_KEYS = ['user', 'theme', 'isFirstTime']

/** Whether `storeData` puts this key into `authStorage`, which is encrypted on phones. */
export const isAuthKey = (key: string): boolean => AUTH_KEYS.includes(key)

function guarded<T>(operation: string, fallback: T, run: () => T): T {
  try {
    return run()
  } catch (error) {
    console.warn(`${operation} error:`, error)
    return fallback
  }
}

export const mmkvStoreData = (value: unknown, key: string): void =>
  guarded('mmkvStoreData', undefined, () => authStorage.set(key, JSON.stringify(value)))

export const mmkvGetData = <T = unknown>(key: string): T | null =>
  guarded<T | null>('mmkvGetData', null, () => {
    const text = authStorage.get(key)
    return text === undefined ? null : JSON.parse(text)
  })

export const mmkvRemoveItems = (keys: string[]): void =>
  guarded('mmkvRemoveItems', undefined, () => {
    for (const key of keys) authStorage.remove(key)
  })

export const clearAuthStorage = (): void =>
  guarded('clearAuthStorage', undefined, () => authStorage.clear())
