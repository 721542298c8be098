import { isRecord } from '@/Core/records'
import { getData, removeItems, storeData } from '@/Core/Storage/storage'
import type { Id, PagePermissions } from '@/Core/types'

/** The fields of a page that are needed to act as it. */
export interface ActivePage {
  id: number
  page_id: Id
  name: string
  username: string
  category: string
  image: string | null
  is_verified?: boolean
  /** The person's permissions for the page; `undefined` until the server has sent them. */
  rights?: PagePermissions
}

/** Who the signed-in person acts as: themselves or one of their pages. */
export type ActiveProfileSelection = { type: 'personal' } | { type: 'page'; page: ActivePage }

export const PERSONAL: ActiveProfileSelection = { type: 'personal' }

const STORAGE_KEY = 'activeProfile'

function isSelection(value: unknown): value is ActiveProfileSelection {
  if (!isRecord(value)) return false
  if (value.type === 'personal') return true
  const name = value.type === 'page' && isRecord(value.page) && value.page.name
  return typeof name === 'string' && name !== ''
}

/** Reads the stored selection. `owner` is missing if an older version of the app stored it. */
function readStored(
  stored: unknown,
): { owner?: unknown; selection: ActiveProfileSelection } | null {
  if (isRecord(stored) && isSelection(stored.selection)) {
    return { owner: stored.ownerUserId, selection: stored.selection }
  }
  return isSelection(stored) ? { selection: stored } : null
}

/** The stored selection. If `ownerUserId` is given, only that user's: any other is deleted. */
export async function getActiveProfileSelection(
  ownerUserId?: Id | null,
): Promise<ActiveProfileSelection> {
  const result = readStored(await getData(STORAGE_KEY))
  if (!result) return PERSONAL
  const isOwn =
    ownerUserId === undefined || ownerUserId === null || result.owner === String(ownerUserId)
  if (isOwn) return result.selection
  await clearActiveProfileSelection()
  return PERSONAL
}

export const setActiveProfileSelection = (
  selection: ActiveProfileSelection,
  ownerUserId?: Id | null,
): Promise<void> => {
  const owner = ownerUserId === undefined || ownerUserId === null ? null : String(ownerUserId)
  return storeData({ ownerUserId: owner, selection }, STORAGE_KEY)
}

export const clearActiveProfileSelection = (): Promise<void> => removeItems([STORAGE_KEY])
