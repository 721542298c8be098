import { createFailedResult } from '@/Services/Uploads/unfitResult'
import { deleteStory } from './storyCalls'

export const failedStory = createFailedResult('unfitStory', deleteStory)
