import { textOrEmpty } from '@/Core/parsers'
import { isRecord } from '@/Core/records'
import { patchCachedStories } from '@/Core/Storage/caches/stories'
import type { StoryGroup, StoryItem } from './story'
import { deleteStory } from './storyCalls'
import { changeShownStories, refreshStories } from './storyRows'

/** Applies `update` to each story; `null` removes it. Authors without stories are removed, too. */
function updateEachStory(
  groups: StoryGroup[],
  update: (story: StoryItem) => StoryItem | null,
): StoryGroup[] {
  let isChanged = false
  const next = groups.map((group) => {
    const stories = group.stories.map(update)
    if (stories.every((story, i) => story === group.stories[i])) return group
    isChanged = true
    return { ...group, stories: stories.filter((story) => story !== null) }
  })
  return isChanged ? next.filter(({ stories }) => stories.length) : groups
}

/** Marks stories as seen in the story row. Pass all at once: each call may re-render the row. */
export function markSeen(ids: ReadonlySet<string>): void {
  if (!ids.size) return
  changeShownStories((groups) =>
    updateEachStory(groups, (story) =>
      ids.has(story.id) && !story.isSeen ? { ...story, isSeen: true } : story,
    ),
  )
  patchCachedStories((story) =>
    isRecord(story) && ids.has(textOrEmpty(story.id)) ? { ...story, is_viewed: true } : story,
  )
}

/** Hides one of the user's own stories at once and deletes it. If that fails, the row reloads. */
export async function removeStory(id: string): Promise<void> {
  changeShownStories((groups) =>
    updateEachStory(groups, (story) => (story.id === id ? null : story)),
  )
  try {
    await deleteStory(id)
    patchCachedStories((story) => (isRecord(story) && textOrEmpty(story.id) === id ? null : story))
  } catch (error) {
    refreshStories()
    throw error
  }
}
