import { useEffect, useEffectEvent, useSyncExternalStore } from 'react'
import type { Id } from '@/Core/types'
import { getTasks, isUnderWay, onUploadTasks } from '@/Services/Uploads/postUploadService'
import type { UploadTask } from '@/Services/Uploads/uploadTask.types'

const entryIn = ({ input }: UploadTask): { contestId?: Id; pageId?: Id } => input

/** Whether an entry is being uploaded. `pageId`: the page that the viewer acts as, which has its own. */
export const useEntryOnItsWay = (contestId: string, pageId?: Id): boolean =>
  useSyncExternalStore(onUploadTasks, () =>
    getTasks().some((task) => {
      const entry = entryIn(task)
      const isMeant = String(entry.contestId) === contestId && entry.pageId === pageId
      return isMeant && isUnderWay(task)
    }),
  )

const latestSent = () =>
  getTasks().find((task) => task.status === 'success' && entryIn(task).contestId)?.id

/** Does this whenever an entry has arrived: what was loaded before does not know of it. */
export function useEntrySent(renew: () => void): void {
  const look = useEffectEvent(renew)
  useEffect(() => {
    let known = latestSent()
    return onUploadTasks(() => {
      const latest = latestSent()
      if (latest && latest !== known) look()
      known = latest
    })
  }, [])
}
