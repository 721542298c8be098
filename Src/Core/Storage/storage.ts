import { Store } from '@/Core/Store/store'
import { generalStorage } from '@/Platform/stores/stores'
import { isAuthKey, mmkvGetData, mmkvRemoveItems, mmkvStoreData } from './authStorage'
import type { AuthSession } from './storage.types'

/** Writes a value under a key; the key alone decides in which store it lives. */
export async function storeData(value: unknown, key: string): Promise<void> {
  if (isAuthKey(key)) return mmkvStoreData(value, key)
  try {
    await generalStorage.set(key, JSON.stringify(value))
  } catch (error) {
    console.warn('storeData error:', error)
  }
}

export async function getData<T = unknown>(key: string): Promise<T | null> {
  if (isAuthKey(key)) return mmkvGetData<T>(key)
  try {
    const text = await generalStorage.get(key)
    return text === null ? null : JSON.parse(text)
  } catch (error) {
    console.warn('getData error:', error)
    return null
  }
}

export async function removeItems(keys: string[]): Promise<void> {
  mmkvRemoveItems(keys.filter(isAuthKey))
  const others = keys.filter((key) => !isAuthKey(key))
  if (!others.length) return
  try {
    await generalStorage.remove(...others)
  } catch (error) {
    console.warn('removeItems error:', error)
  }
}

export async function getStoredAuthSession(): Promise<Partial<AuthSession> | null> {
  const stored = mmkvGetData('user')
  return stored && typeof stored === 'object' ? stored : null
}

/**
 * Merges these fields into the stored session. Keeps the stored `roles` and `scopes` if there are
 * no new lists. It does not update the Redux store.
 */
export async function persistAuthSession(
  partial: Partial<AuthSession>,
): Promise<Partial<AuthSession>> {
  const stored = (await getStoredAuthSession()) ?? {}
  const session = { ...stored, ...partial }
  for (const list of ['roles', 'scopes'] as const) {
    if (Array.isArray(partial[list])) continue
    if (stored[list] === undefined) delete session[list]
    else session[list] = stored[list]
  }
  mmkvStoreData(session, 'user')
  return session
}

const firstToken = (...candidates: unknown[]): string | null =>
  candidates.find((value): value is string => typeof value === 'string' && value !== '') ?? null

export const getRefreshToken = async (): Promise<string | null> =>
  firstToken(Store.getState().user.refreshToken, (await getStoredAuthSession())?.refreshToken)
