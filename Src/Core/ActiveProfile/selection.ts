import { isRecord } from '@/Core/records'
import { getData, removeItems, storeData } from '@/Core/Storage/storage'
import type { Id, PagePermissions } from '@/Core/types'

/** A page as far as acting for it needs it. */
export interface ActivePage {
  id: number
  page_id: Id
  name: string
  username: string
  category: string
  image: string | null
  is_verified?: boolean
  /** What the person may do for it, once the server has said so. */
  rights?: PagePermissions
}

/** Who the signed-in person acts as: themselves or one of their pages. */
export type ActiveProfileSelection = { type: 'personal' } | { type: 'page'; page: ActivePage }

export const PERSONAL: ActiveProfileSelection = { type: 'personal' }

const KEY = 'activeProfile'

function isSelection(value: unknown): value is ActiveProfileSelection {
  if (!isRecord(value)) return false
  if (value.type === 'personal') return true
  const name = value.type === 'page' && isRecord(value.page) && value.page.name
  return typeof name === 'string' && name !== ''
}

/** Older versions stored the selection itself, without the person who made it. */
function readStored(
  stored: unknown,
): { owner?: unknown; selection: ActiveProfileSelection } | null {
  if (isRecord(stored) && isSelection(stored.selection)) {
    return { owner: stored.ownerUserId, selection: stored.selection }
  }
  return isSelection(stored) ? { selection: stored } : null
}

/** The stored choice. With an owner, a choice of anybody else is dropped. */
export async function getActiveProfileSelection(
  ownerUserId?: Id | null,
): Promise<ActiveProfileSelection> {
  const stored = readStored(await getData(KEY))
  if (!stored) return PERSONAL
  const isOwn =
    ownerUserId === undefined || ownerUserId === null || stored.owner === String(ownerUserId)
  if (isOwn) return stored.selection
  await clearActiveProfileSelection()
  return PERSONAL
}

export const setActiveProfileSelection = (
  selection: ActiveProfileSelection,
  ownerUserId?: Id | null,
): Promise<void> => {
  const owner = ownerUserId === undefined || ownerUserId === null ? null : String(ownerUserId)
  return storeData({ ownerUserId: owner, selection }, KEY)
}

export const clearActiveProfileSelection = (): Promise<void> => removeItems([KEY])
