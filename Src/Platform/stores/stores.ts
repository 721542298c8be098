import AsyncStorage from '@react-native-async-storage/async-storage'
import { type Configuration, createMMKV, deleteMMKV, type MMKV } from 'react-native-mmkv'
import { openStore } from './openStore'
import type { GeneralStore } from './stores.types'

export { onStorageFull } from './openStore'
export type { GeneralStore, Store } from './stores.types'

function createPhoneStore(open: () => MMKV) {
  return openStore(() => {
    const store = open()
    return {
      get: (key) => store.getString(key),
      set: (key, text) => store.set(key, text),
      remove: (key) => {
        store.remove(key)
      },
      keys: () => store.getAllKeys(),
      trim: () => store.trim(),
    }
  })
}

function openEncrypted(): MMKV {
  const encryptionKey = process.env.EXPO_PUBLIC_STORE_KEY
  if (!encryptionKey) throw new Error('This build has no EXPO_PUBLIC_STORE_KEY.')
  const settings: Configuration = {
    id: 'tarnivel-auth',
    encryptionKey,
    encryptionType: encryptionKey.length > 16 ? 'AES-256' : 'AES-128',
  }
  try {
    return createMMKV(settings)
  } catch (error) {
    console.warn('The session could not be read and is dropped', error)
    deleteMMKV(settings.id)
    return createMMKV(settings)
  }
}

export const authStorage = createPhoneStore(openEncrypted)
export const cacheStorage = createPhoneStore(() => createMMKV({ id: 'tarnivel-cache' }))
/** Has no id, as earlier versions of the app saved the chosen location in the default store. */
export const phoneStorage = createPhoneStore(() => createMMKV())

export const generalStorage: GeneralStore = {
  get: (key) => AsyncStorage.getItem(key),
  set: (key, text) => AsyncStorage.setItem(key, text),
  remove: (...keys) => AsyncStorage.multiRemove(keys),
}
