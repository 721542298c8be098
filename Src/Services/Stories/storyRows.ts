import { cacheStories, getCachedStories } from '@/Core/Storage/caches/stories'
import { onPersonBlocked } from '@/Services/Relations/connections'
import { isByViewer, mapStoryGroups, type StoryGroup } from './story'

type GroupsUpdate = (groups: StoryGroup[]) => StoryGroup[]

interface StoryRow {
  update(applyUpdate: GroupsUpdate): void
  refresh(): void
}

/** The mounted rows of stories, to update them after changes on other screens. */
const rows = new Set<StoryRow>()

export function onStoryChange(row: StoryRow): () => void {
  rows.add(row)
  return () => {
    rows.delete(row)
  }
}

export function changeShownStories(update: GroupsUpdate): void {
  for (const row of [...rows]) row.update(update)
}

export function refreshStories(): void {
  for (const row of [...rows]) row.refresh()
}

onPersonBlocked((userId) => {
  const isByBlocked = ({ author }: StoryGroup) =>
    isByViewer(author, { isPage: false, ids: [userId] })
  changeShownStories((groups) => groups.filter((group) => !isByBlocked(group)))
  const cached = getCachedStories()
  if (cached) cacheStories(cached.filter((group) => !mapStoryGroups([group]).some(isByBlocked)))
})
