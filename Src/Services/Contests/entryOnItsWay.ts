import { useEffect, useEffectEvent, useSyncExternalStore } from 'react'
import type { Id } from '@/Core/types'
import { createListeners } from '@/Platform/listeners'
import { findRecentPost } from '@/Services/Posts/lists/recentPosts'
import { getTasks, isInProgress, onUploadTasksChange } from '@/Services/Uploads/postUploadService'
import type { UploadTask } from '@/Services/Uploads/uploadTask.types'

const entryOf = ({ input }: UploadTask): { contestId?: Id; pageId?: Id } => input

/**
 * Whether the viewer's entry is being uploaded, or was just posted and may still be missing in the
 * server's contest. `pageId`: the page that the viewer acts as, which has an entry of its own.
 */
export const useIsEntryPending = (contestId: string, pageId?: Id): boolean =>
  useSyncExternalStore(onUploadTasksChange, () =>
    getTasks().some((task) => {
      const entry = entryOf(task)
      const isSameEntry = String(entry.contestId) === contestId && entry.pageId === pageId
      return isSameEntry && (isInProgress(task) || findRecentPost(task.postId ?? '') !== undefined)
    }),
  )

const latestEntryTaskId = () =>
  getTasks().find((task) => task.status === 'success' && entryOf(task).contestId)?.id

const changeListeners = createListeners()
/** Makes open contest screens reload. Call this after creating a contest or deleting an entry. */
export const notifyContestChange = changeListeners.notify

/** Calls `refetch` after a contest was created, or an entry was posted or deleted. */
export function useOnContestChange(refetch: () => void): void {
  const onChange = useEffectEvent(refetch)
  useEffect(() => changeListeners.add(() => onChange()), [])
  useEffect(() => {
    let previous = latestEntryTaskId()
    return onUploadTasksChange(() => {
      const latest = latestEntryTaskId()
      if (latest && latest !== previous) onChange()
      previous = latest
    })
  }, [])
}
