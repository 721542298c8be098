export const postMenu = {
  title: 'More options',
  share: 'Share post',
  edit: 'Edit caption & visibility',
  pin: 'Pin post',
  unpin: 'Unpin post',
  delete: 'Delete post',
  deleteTitle: 'Delete this post?',
  deleteMessage: 'Its comments and reactions are deleted too. This can’t be undone.',
  awaited:
    '{{count}} person you accepted is on their way. Deleting the post won’t tell them, so let them know first.',
  awaited_plural:
    '{{count}} people you accepted are on their way. Deleting the post won’t tell them, so let them know first.',
  blockTitle: 'Block {{name}}?',
  blockMessage: 'You won’t see each other any more, or be able to message each other.',
  blockAsYourself:
    'You do this as yourself: you won’t see each other any more. To stop their messages to {{page}}, block them in its chat.',
  report: 'Report',
  copyright: 'Copyright claim',
  follow: 'Follow',
  unfollow: 'Unfollow',
  block: 'Block user',
  not_interested: 'Not interested',
  save: 'Save post',
  unsave: 'Remove saved post',
  followFailed: 'Could not follow',
  unfollowFailed: 'Could not unfollow',
} as const
