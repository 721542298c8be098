export const saved = {
  title: 'Saved posts',
  none: 'No saved posts yet',
  whyNone: 'Save a post from the feed and it will appear here.',
} as const
