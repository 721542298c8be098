import { mapStoryGroups, type StoryGroup } from './story'
import { fetchStories } from './storyCalls'

const GROUPS = 20
/** A server that knows no pages would be asked without end. */
const MOST_PAGES = 5

/** The stories of one author, wherever in its list the server has them. */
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
