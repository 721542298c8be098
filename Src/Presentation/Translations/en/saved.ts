export const saved = {
  title: 'Saved posts',
  hint: 'Review the posts you bookmarked from your feed.',
  none: 'No saved posts yet',
  whyNone: 'Save a post from the feed and it will appear here.',
} as const
