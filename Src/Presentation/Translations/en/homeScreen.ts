import { contest } from './contest'
import { createPost } from './createPost'
import { notificationScreen } from './notificationScreen'
import { settingsScreen } from './settingsScreen'

export const TranslateEnglishHomeScreen = {
  settingsScreen,
  notificationScreen,
  contest,
  trendingFeels: { title: 'Trending Dodar', viewAll: 'View All' },
  createPost,
  // What the phone's own dialogs and tools say.
  dialogs: {
    ok: 'OK',
    cancel: 'Cancel',
    done: 'Done',
    confirm: 'Confirm',
    back: 'Back',
    copy: 'Copy',
    copied: 'Copied',
    share: 'Share',
    crop: 'Crop',
    chooseAccount: 'Choose an account',
  },
} as const
