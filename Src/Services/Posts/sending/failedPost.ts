import { createFailedResult } from '@/Services/Uploads/createFailedResult'
import { deletePost } from './postActions'

export const failedPost = createFailedResult('unfitPost', deletePost)
