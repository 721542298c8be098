import { mapStoryGroups, type StoryGroup } from './story'
import { fetchStories } from './storyCalls'

const PAGE_SIZE = 20
/** Prevents endless requests to a server that ignores `page`. */
const MAX_PAGES = 5

/** Finds the stories of one author, on the first pages of the server's list. */
export async function findStoryGroup(
  matches: (group: StoryGroup) => boolean,
): Promise<StoryGroup | undefined> {
  for (let page = 1; page <= MAX_PAGES; page += 1) {
    const groups = await fetchStories({ page, limit: PAGE_SIZE })
    const found = mapStoryGroups(groups).find(matches)
    if (found || groups.length < PAGE_SIZE) return found
  }
  return undefined
}
