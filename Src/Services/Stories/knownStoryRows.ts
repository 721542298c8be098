import { createKnown } from '@/Services/known'
import type { StoryGroup } from './story'

/** The stories by author that the story row hands to the story viewer, in viewing order. */
export const knownStoryRows = createKnown<StoryGroup[]>()
