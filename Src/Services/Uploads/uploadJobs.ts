import type { UploadJob, UploadKind } from './uploadTask.types'

/**
 * The work of each kind. It is found by name, because a task also goes on after the app was closed,
 * and loaded with its first task.
 */
export const uploadJobs: Record<UploadKind, () => Promise<UploadJob>> = {
  post: async () => (await import('@/Services/Posts/createPost')).createPost,
  feels: async () => (await import('@/Services/Dodar/createFeelsPost')).createFeelsPost,
  story: async () => (await import('@/Services/Stories/publishStory')).publishStory,
  flick: async () => (await import('@/Services/Posts/createFlickPost')).createFlickPost,
}
