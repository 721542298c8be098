import { trackFailedResults } from '@/Services/Uploads/createFailedResult'
import { deleteStory } from './storyCalls'

export const failedStories = trackFailedResults('unfitStory', deleteStory)
