import { unfitResult } from '@/Services/Uploads/unfitResult'
import { deletePost } from './postActions'

export const unfitPost = unfitResult('unfitPost', deletePost)
