import { trackFailedResults } from '@/Services/Uploads/trackFailedResults'
import { deleteStory } from './storyCalls'

export const failedStories = trackFailedResults('unfitStory', deleteStory)
