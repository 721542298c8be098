import { createFailedResult } from '@/Services/Uploads/createFailedResult'
import { deleteStory } from './storyCalls'

export const failedStory = createFailedResult('unfitStory', deleteStory)
