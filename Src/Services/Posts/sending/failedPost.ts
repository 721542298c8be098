import { trackFailedResults } from '@/Services/Uploads/createFailedResult'
import { deletePost } from './postActions'

export const failedPosts = trackFailedResults('unfitPost', deletePost)
