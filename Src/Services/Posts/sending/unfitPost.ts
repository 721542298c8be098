import { createFailedResult } from '@/Services/Uploads/unfitResult'
import { deletePost } from './postActions'

export const failedPost = createFailedResult('unfitPost', deletePost)
