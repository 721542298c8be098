import { useSyncExternalStore } from 'react'
import type { Id } from '@/Core/types'
import { getTasks, isUnderWay, onUploadTasks } from '@/Services/Uploads/postUploadService'

interface Entry {
  contestId?: Id
  pageId?: Id
}

/** What has become of an entry that was begun on this phone; nothing when there is none. */
function stateOf(contestId: string, pageId?: Id): 'sending' | 'sent' | undefined {
  const task = getTasks().find(({ input, status }) => {
    const entry: Entry = input
    const isMeant = String(entry.contestId) === contestId && String(entry.pageId) === String(pageId)
    return isMeant && status !== 'failed'
  })
  return task && (isUnderWay(task) ? 'sending' : 'sent')
}

/** `pageId`: the page that the viewer acts as, which has an entry of its own. */
export const useEntryOnItsWay = (contestId: string, pageId?: Id): 'sending' | 'sent' | undefined =>
  useSyncExternalStore(onUploadTasks, () => stateOf(contestId, pageId))
