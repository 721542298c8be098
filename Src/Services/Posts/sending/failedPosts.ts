import { trackFailedResults } from '@/Services/Uploads/trackFailedResults'
import { deletePost } from './postActions'

export const failedPosts = trackFailedResults('unfitPost', deletePost)
