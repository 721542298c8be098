import { serverNow } from '@/Core/Network'
import { isRecord } from '@/Core/records'
import type { Id } from '@/Core/types'
import { phoneStorage } from '@/Platform/stores/stores'

/**
 * A payment for a page's badge that has not been granted yet. The server does not report such
 * payments, so they are stored on the phone, for all accounts.
 */
export interface PagePayment {
  /** "unclear": it is not known whether the money has arrived. */
  kind: 'arrived' | 'unclear'
  /** By the server's clock, in milliseconds. */
  at: number
}

const STORAGE_KEY = 'pagePayments'

function readAll(): Record<string, PagePayment> {
  try {
    const stored: unknown = JSON.parse(phoneStorage.get(STORAGE_KEY) ?? '{}')
    return isRecord(stored) ? (stored as Record<string, PagePayment>) : {}
  } catch (error) {
    console.warn('Payments for pages could not be read', error)
    return {}
  }
}

export const readPagePayment = (pageId: Id): PagePayment | undefined => readAll()[String(pageId)]

/** Stores the payment for a page's badge. Without a `kind`, deletes the stored one. */
export function storePagePayment(pageId: Id, kind?: PagePayment['kind'], at = serverNow()): void {
  const { [String(pageId)]: previous, ...others } = readAll()
  // A payment that has arrived stays stored, even if the outcome of a second one is unknown.
  if (kind === 'unclear' ? previous?.kind === 'arrived' : !previous && !kind) return
  const all = kind ? { ...others, [String(pageId)]: { kind, at } } : others
  try {
    if (Object.keys(all).length) phoneStorage.set(STORAGE_KEY, JSON.stringify(all))
    else phoneStorage.remove(STORAGE_KEY)
  } catch (error) {
    console.warn('A payment for a page could not be remembered', error)
  }
}
