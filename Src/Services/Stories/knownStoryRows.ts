import { createKnown } from '@/Services/known'
import type { StoryGroup } from './story'

/** Authors in the order in which their stories are watched. */
export const knownStoryRows = createKnown<StoryGroup[]>()
