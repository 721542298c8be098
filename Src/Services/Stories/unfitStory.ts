import { unfitResult } from '@/Services/Uploads/unfitResult'
import { deleteStory } from './storyCalls'

export const unfitStory = unfitResult('unfitStory', deleteStory)
