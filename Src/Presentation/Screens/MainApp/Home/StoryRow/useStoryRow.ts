import { useEffect } from 'react'
import { personId } from '@/Core/person'
import { cacheStories, getCachedStories } from '@/Core/Storage/caches/stories'
import { useTypedSelector } from '@/Core/Store/store'
import { usePagedList } from '@/Presentation/Loading/usePagedList'
import { inRowOrder, isReady, mapStoryGroups, type StoryGroup } from '@/Services/Stories/story'
import { fetchStories } from '@/Services/Stories/storyCalls'
import { onStoryChange } from '@/Services/Stories/storyRows'
import { isUnderWay, useUploadTasks } from '@/Services/Uploads/postUploadService'

const shownOf = (groups: unknown[]) => mapStoryGroups(groups).filter(isReady)

/** The authors with stories, those with new ones first. What the phone has kept shows when none load. */
export function useStoryRow() {
  const person = useTypedSelector(({ user }) => personId(user.user))
  const { rows, phase, change, refresh } = usePagedList<StoryGroup>(person, {
    keyOf: ({ key }) => key,
    async load() {
      const groups = await fetchStories({})
      cacheStories(groups)
      return { rows: shownOf(groups), hasMore: false }
    },
    stored() {
      const kept = getCachedStories()
      return kept && shownOf(kept)
    },
    storedIsLastResort: true,
  })
  useEffect(() => onStoryChange({ change, refresh }), [change, refresh])
  return { groups: inRowOrder(rows), isLoading: phase === 'loading' && !rows.length }
}

/** The story that is on its way, whoever it is for, with the photo that stands for it. */
export function usePendingStory() {
  const task = useUploadTasks().find((one) => one.kind === 'story' && isUnderWay(one))
  const photo = task?.media.findLast(({ kind }) => kind === 'photo')
  return { pendingUpload: task !== undefined, previewUri: photo?.address }
}
