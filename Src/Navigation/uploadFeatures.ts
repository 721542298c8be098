import type { UploadFeatures } from '@/Services/Uploads/uploadFeatures'

export const uploadFeatures: UploadFeatures = {
  jobs: {
    post: async () => (await import('@/Services/Posts/sending/createPost')).createPost,
    feels: async () => (await import('@/Services/Dodar/createFeelsPost')).createFeelsPost,
    story: async () => (await import('@/Services/Stories/publishStory')).publishStory,
    flick: async () => (await import('@/Services/Posts/sending/createFlickPost')).createFlickPost,
  },
  keptFileLists: [
    async () => (await import('@/Services/Users/keptProfile')).listUnsentProfileFiles,
  ],
}
