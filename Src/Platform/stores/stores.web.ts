import { openStore, writeOrMakeRoom } from './openStore'
import type { GeneralStore } from './stores.types'

export { whenFull } from './openStore'
export type { GeneralStore, Store } from './stores.types'

function inBrowser(name: string) {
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

export const authStorage = inBrowser('tarnivel-auth')
export const cacheStorage = inBrowser('tarnivel-cache')
export const phoneStorage = inBrowser('tarnivel-phone')

const GENERAL = 'tarnivel-general/'

export const generalStorage: GeneralStore = {
  get: async (key) => localStorage.getItem(GENERAL + key),
  set: async (key, text) => writeOrMakeRoom(() => localStorage.setItem(GENERAL + key, text)),
  remove: async (...keys) => {
    for (const key of keys) localStorage.removeItem(GENERAL + key)
  },
}
