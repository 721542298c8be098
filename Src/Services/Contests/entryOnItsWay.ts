import { useEffect, useEffectEvent, useSyncExternalStore } from 'react'
import type { Id } from '@/Core/types'
import { createListeners } from '@/Platform/listeners'
import { recentPost } from '@/Services/Posts/lists/recentPosts'
import { getTasks, isUnderWay, onUploadTasks } from '@/Services/Uploads/postUploadService'
import type { UploadTask } from '@/Services/Uploads/uploadTask.types'

const entryIn = ({ input }: UploadTask): { contestId?: Id; pageId?: Id } => input

/**
 * Whether an entry is being uploaded, or has just arrived, so that the server may not know of it yet.
 * `pageId`: the page that the viewer acts as, which has its own.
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
/** Tells that the server has taken a new contest, or deleted an entry. */
export const tellContestNews = changes.notify

/** Does this after such news, and when an entry has arrived: what was loaded before does not know of it. */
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
