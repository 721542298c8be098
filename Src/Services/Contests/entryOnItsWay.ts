import { useEffect, useEffectEvent, useSyncExternalStore } from 'react'
import type { Id } from '@/Core/types'
import { createListeners } from '@/Platform/listeners'
import { recentPost } from '@/Services/Posts/lists/recentPosts'
import { getTasks, isUnderWay, onUploadTasks } from '@/Services/Uploads/postUploadService'
import type { UploadTask } from '@/Services/Uploads/uploadTask.types'

const entryIn = ({ input }: UploadTask): { contestId?: Id; pageId?: Id } => input

/**
 * Whether the viewer's entry is being uploaded, or was just posted and may still be missing in the
 * server's contest. `pageId`: the page that the viewer acts as, which has an entry of its own.
 */
export const useEntryOnItsWay = (contestId: string, pageId?: Id): boolean =>
  useSyncExternalStore(onUploadTasks, () =>
    getTasks().some((task) => {
      const entry = entryIn(task)
      const isMeant = String(entry.contestId) === contestId && entry.pageId === pageId
      return isMeant && (isUnderWay(task) || recentPost(task.postId ?? '') !== undefined)
    }),
  )

const latestSent = () =>
  getTasks().find((task) => task.status === 'success' && entryIn(task).contestId)?.id

const changes = createListeners()
/** Makes open contest screens reload. Call this after creating a contest or deleting an entry. */
export const tellContestNews = changes.notify

/** Calls `refetch` after a contest was created, or an entry was posted or deleted. */
export function useContestNews(refetch: () => void): void {
  const onChange = useEffectEvent(refetch)
  useEffect(() => changes.add(() => onChange()), [])
  useEffect(() => {
    let known = latestSent()
    return onUploadTasks(() => {
      const latest = latestSent()
      if (latest && latest !== known) onChange()
      known = latest
    })
  }, [])
}
