import { useEffect, useRef, useState } from 'react'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { personId } from '@/Core/person'
import { cacheStories, getCachedStories } from '@/Core/Storage/caches/stories'
import { useTypedSelector } from '@/Core/Store/store'
import { onAppState } from '@/Platform/frame/appState'
import { usePagedList } from '@/Presentation/Loading/usePagedList'
import {
  isReady,
  mapStoryGroups,
  processingStoryIds,
  type StoryGroup,
  sortUnseenFirst,
} from '@/Services/Stories/story'
import { fetchStories, withoutDeletedStories } from '@/Services/Stories/storyCalls'
import { onStoryChange } from '@/Services/Stories/storyRows'
import { getTasks, isInProgress, useUploadTasks } from '@/Services/Uploads/postUploadService'

/** Returning to the app reloads rows that are older: stories are gone after a day. */
const MAX_AGE_MS = 3_600_000

/** The authors with stories, those with new ones first. Cached ones if loading fails or is slow. */
export function useStoryRow() {
  const userId = useTypedSelector(({ user }) => personId(user.user))
  const actor = useActor()
  const [processingIds, setProcessingIds] = useState<readonly string[]>()
  const findMissingUpload = useFindMissingUpload()
  const loadedAt = useRef(0)
  const { rows, phase, change, refresh, refetch } = usePagedList<StoryGroup>(userId, {
    keyOf: ({ key }) => key,
    async load() {
      const response = withoutDeletedStories(await fetchStories({}))
      loadedAt.current = Date.now()
      cacheStories(response)
      const groups = mapStoryGroups(response)
      setProcessingIds(processingStoryIds(groups, actor) ?? findMissingUpload(groups))
      return { rows: groups.filter(isReady), hasMore: false }
    },
    getCached() {
      const cached = getCachedStories()
      return cached && mapStoryGroups(cached).filter(isReady)
    },
    cacheIsLastResort: true,
  })
  useEffect(() => onStoryChange({ update: change, refresh }), [change, refresh])
  useEffect(
    () =>
      onAppState((state) => {
        if (state === 'active' && Date.now() - loadedAt.current > MAX_AGE_MS) void refetch()
      }),
    [refetch],
  )
  useRefetchWhileProcessing(processingIds, refetch)
  return { groups: sortUnseenFirst(rows), isLoading: phase === 'loading' && !rows.length }
}

/** The returned function gives the last uploaded story's id if the server's list still lacks it. */
function useFindMissingUpload(): (groups: StoryGroup[]) => string[] | undefined {
  // The last uploaded story, once listed. If it is missing later, it was deleted or has expired.
  const lastListedId = useRef('')
  return (groups) => {
    const task = getTasks().find(({ kind, status }) => kind === 'story' && status === 'success')
    const id = task?.postId
    if (!id || id === lastListedId.current) return undefined
    if (!groups.some(({ stories }) => stories.some((story) => story.id === id))) return [id]
    lastListedId.current = id
  }
}

const REFETCH_DELAYS_MS = [4000, 8000, 15_000, 30_000, 60_000]

/**
 * Refetches a few times while a new story is being processed or is missing from the server's list.
 */
function useRefetchWhileProcessing(
  processingIds: readonly string[] | undefined,
  refetch: () => void,
): void {
  const previous = useRef({ ids: '', attempts: 0 })
  useEffect(() => {
    if (!processingIds) return
    const ids = processingIds.join()
    const attempts = previous.current.ids === ids ? previous.current.attempts + 1 : 0
    previous.current = { ids, attempts }
    const delay = REFETCH_DELAYS_MS[attempts]
    if (delay === undefined) return
    const timer = setTimeout(refetch, delay)
    return () => clearTimeout(timer)
  }, [processingIds, refetch])
}

/** Whether a story is being uploaded, by the person or as any of their pages, and its preview. */
export function usePendingStory() {
  const task = useUploadTasks().find((item) => item.kind === 'story' && isInProgress(item))
  const photo = task?.media.findLast(({ kind }) => kind === 'photo')
  return { isUploading: task !== undefined, previewUri: photo?.address }
}
