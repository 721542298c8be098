import { useEffect, useRef, useState } from 'react'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { personId } from '@/Core/person'
import { cacheStories, getCachedStories } from '@/Core/Storage/caches/stories'
import { useTypedSelector } from '@/Core/Store/store'
import { usePagedList } from '@/Presentation/Loading/usePagedList'
import {
  inRowOrder,
  inWorkOf,
  isReady,
  mapStoryGroups,
  type StoryGroup,
} from '@/Services/Stories/story'
import { fetchStories } from '@/Services/Stories/storyCalls'
import { onStoryChange } from '@/Services/Stories/storyRows'
import { getTasks, isUnderWay, useUploadTasks } from '@/Services/Uploads/postUploadService'

/** The authors with stories, those with new ones first. Cached ones if loading fails or is slow. */
export function useStoryRow() {
  const person = useTypedSelector(({ user }) => personId(user.user))
  const actor = useActor()
  const [inWork, setInWork] = useState<readonly string[]>()
  const unlistedIn = useUnlisted()
  const { rows, phase, change, refresh, refetch } = usePagedList<StoryGroup>(person, {
    keyOf: ({ key }) => key,
    async load() {
      const response = await fetchStories({})
      cacheStories(response)
      const groups = mapStoryGroups(response)
      setInWork(inWorkOf(groups, actor) ?? unlistedIn(groups))
      return { rows: groups.filter(isReady), hasMore: false }
    },
    stored() {
      const kept = getCachedStories()
      return kept && mapStoryGroups(kept).filter(isReady)
    },
    storedIsLastResort: true,
  })
  useEffect(() => onStoryChange({ change, refresh }), [change, refresh])
  useNextLook(inWork, refetch)
  return { groups: inRowOrder(rows), isLoading: phase === 'loading' && !rows.length }
}

/** The returned function gives the last uploaded story's id if the server's list still lacks it. */
function useUnlisted(): (groups: StoryGroup[]) => string[] | undefined {
  // The last uploaded story, once listed. If it is missing later, it was deleted or has expired.
  const listed = useRef('')
  return (groups) => {
    const task = getTasks().find(({ kind, status }) => kind === 'story' && status === 'success')
    const id = task?.postId
    if (!id || id === listed.current) return undefined
    if (!groups.some(({ stories }) => stories.some((story) => story.id === id))) return [id]
    listed.current = id
  }
}

const LOOK_AFTER_MS = [4000, 8000, 15_000, 30_000, 60_000]

/**
 * Refetches a few times while a new story is being processed or is missing from the server's list.
 */
function useNextLook(inWork: readonly string[] | undefined, refetch: () => void): void {
  const former = useRef({ ids: '', looks: 0 })
  useEffect(() => {
    if (!inWork) return
    const ids = inWork.join()
    const looks = former.current.ids === ids ? former.current.looks + 1 : 0
    former.current = { ids, looks }
    const wait = LOOK_AFTER_MS[looks]
    if (wait === undefined) return
    const timer = setTimeout(refetch, wait)
    return () => clearTimeout(timer)
  }, [inWork, refetch])
}

/** Whether a story is being uploaded, by the person or as any of their pages, and its preview. */
export function usePendingStory() {
  const task = useUploadTasks().find((one) => one.kind === 'story' && isUnderWay(one))
  const photo = task?.media.findLast(({ kind }) => kind === 'photo')
  return { pendingUpload: task !== undefined, previewUri: photo?.address }
}
