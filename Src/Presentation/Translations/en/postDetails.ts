export const postDetails = {
  title: 'Post',
  unnamed: 'No post specified',
  notFound: 'Post not found',
  whyNotFound: 'It may have been removed, or it is no longer shown to you.',
  notLoaded: 'Failed to load post',
} as const
