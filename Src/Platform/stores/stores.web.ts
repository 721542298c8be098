import { openStore, writeFreeingSpace } from './openStore'
import type { GeneralStore } from './stores.types'

export { onStorageFull } from './openStore'
export type { GeneralStore, Store } from './stores.types'

function createBrowserStore(name: string) {
  const prefix = `${name}/`
  return openStore(() => ({
    get: (key) => localStorage.getItem(prefix + key) ?? undefined,
    set: (key, text) => localStorage.setItem(prefix + key, text),
    remove: (key) => localStorage.removeItem(prefix + key),
    keys: () =>
      Object.keys(localStorage)
        .filter((key) => key.startsWith(prefix))
        .map((key) => key.slice(prefix.length)),
  }))
}

export const authStorage = createBrowserStore('tarnivel-auth')
export const cacheStorage = createBrowserStore('tarnivel-cache')
export const phoneStorage = createBrowserStore('tarnivel-phone')

const GENERAL_PREFIX = 'tarnivel-general/'

export const generalStorage: GeneralStore = {
  get: async (key) => localStorage.getItem(GENERAL_PREFIX + key),
  set: async (key, text) =>
    writeFreeingSpace(() => localStorage.setItem(GENERAL_PREFIX + key, text)),
  remove: async (...keys) => {
    for (const key of keys) localStorage.removeItem(GENERAL_PREFIX + key)
  },
}
