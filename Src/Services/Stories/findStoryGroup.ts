import { mapStoryGroups, type StoryGroup } from './story'
import { fetchStories } from './storyCalls'

const GROUPS = 20
/** Prevents endless requests to a server that ignores `page`. */
const MOST_PAGES = 5

/** Finds the stories of one author, on the first pages of the server's list. */
export async function findStoryGroup(
  isMeant: (group: StoryGroup) => boolean,
): Promise<StoryGroup | undefined> {
  for (let page = 1; page <= MOST_PAGES; page += 1) {
    const groups = await fetchStories({ page, limit: GROUPS })
    const found = mapStoryGroups(groups).find(isMeant)
    if (found || groups.length < GROUPS) return found
  }
  return undefined
}
