import { serverNow } from '@/Core/Network'
import { isRecord } from '@/Core/records'
import type { Id } from '@/Core/types'
import { phoneStorage } from '@/Platform/stores/stores'

/**
 * A payment for the badge of a page that is not there yet. The server says nothing of it once its
 * payment page is closed, so this phone remembers it, whoever uses it.
 */
export interface PagePayment {
  /** Unclear: nobody could say whether the money has arrived. */
  kind: 'arrived' | 'unclear'
  /** By the server's clock, in milliseconds. */
  at: number
}

const STORED_AS = 'pagePayments'

function readAll(): Record<string, PagePayment> {
  try {
    const stored: unknown = JSON.parse(phoneStorage.get(STORED_AS) ?? '{}')
    return isRecord(stored) ? (stored as Record<string, PagePayment>) : {}
  } catch (error) {
    console.warn('Payments for pages could not be read', error)
    return {}
  }
}

export const readPagePayment = (page: Id): PagePayment | undefined => readAll()[String(page)]

/** Without a kind there is nothing to remember: the badge has come, or nothing was paid. */
export function keepPagePayment(page: Id, kind?: PagePayment['kind'], at = serverNow()): void {
  const { [String(page)]: former, ...others } = readAll()
  // Money that has arrived is there, whatever becomes of the next payment.
  if (kind === 'unclear' ? former?.kind === 'arrived' : !former && !kind) return
  const all = kind ? { ...others, [String(page)]: { kind, at } } : others
  try {
    if (Object.keys(all).length) phoneStorage.set(STORED_AS, JSON.stringify(all))
    else phoneStorage.remove(STORED_AS)
  } catch (error) {
    console.warn('A payment for a page could not be remembered', error)
  }
}
