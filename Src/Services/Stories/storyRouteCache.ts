import { createRouteCache } from '@/Services/routeCache'
import type { StoryGroup } from './story'

/** The stories by author that the story row hands to the story viewer, in viewing order. */
export const storyRouteCache = createRouteCache<StoryGroup[]>()
