import { contest } from './contest'
import { createPost } from './createPost'
import { feed } from './feed'
import { gifs } from './gifs'
import { notificationScreen } from './notificationScreen'
import { places } from './places'
import { postCard } from './postCard'
import { settingsScreen } from './settingsScreen'

export const TranslateEnglishHomeScreen = {
  settingsScreen,
  notificationScreen,
  contest,
  trendingFeels: { title: 'Trending Dodar', viewAll: 'View All' },
  createPost,
  feed,
  postCard,
  places,
  gifs,
  shared: {
    somethingWentWrong: 'Something went wrong',
    retry: 'Retry',
    close: 'Close',
    seeMore: 'See more',
    seeLess: 'See less',
    openLinkTitle: 'Open external link?',
    openLinkMessage:
      'Are you sure you want to go outside of the app? Sometimes scams can happen when clicking unknown links.',
    openLink: 'Open',
    verified: 'Verified',
  },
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
