import { appLock } from './appLock'
import { appVersion } from './appVersion'
import { comments } from './comments'
import { contest } from './contest'
import { createPost } from './createPost'
import { devices } from './devices'
import { dodar } from './dodar'
import { editProfile } from './editProfile'
import { failures } from './failures'
import { feed } from './feed'
import { flick } from './flick'
import { gifs } from './gifs'
import { messages } from './messages'
import { navigation } from './navigation'
import { notificationScreen } from './notificationScreen'
import { pageAccess } from './pageAccess'
import { people } from './people'
import { places } from './places'
import { postAnalytics } from './postAnalytics'
import { postCard } from './postCard'
import { postDetails } from './postDetails'
import { postMenu } from './postMenu'
import { profile } from './profile'
import { reactions } from './reactions'
import { recorder } from './recorder'
import { report } from './report'
import { saved } from './saved'
import { search } from './search'
import { settingsScreen } from './settingsScreen'
import { sharing } from './sharing'
import { sounds } from './sounds'
import { stories } from './stories'
import { uploads } from './uploads'

export const TranslateEnglishHomeScreen = {
  settingsScreen,
  appLock,
  appVersion,
  devices,
  dodar,
  failures,
  notificationScreen,
  navigation,
  messages,
  contest,
  trendingFeels: { title: 'Trending Dodar', viewAll: 'View All' },
  createPost,
  feed,
  people,
  profile,
  editProfile,
  pageAccess,
  postCard,
  postDetails,
  postAnalytics,
  postMenu,
  reactions,
  recorder,
  comments,
  search,
  saved,
  report,
  sharing,
  sounds,
  stories,
  flick,
  uploads,
  places,
  gifs,
  shared: {
    somethingWentWrong: 'Something went wrong',
    retry: 'Retry',
    notLoaded: "Couldn't load this",
    noMoreLoaded: "Couldn't load more",
    offline: 'Check your internet connection and try again.',
    serverFailed: 'Tarnivel has a problem right now. Please try again in a moment.',
    close: 'Close',
    previousPicture: 'Previous picture',
    nextPicture: 'Next picture',
    seeMore: 'See more',
    seeLess: 'See less',
    openLinkTitle: 'Open external link?',
    openLinkMessage:
      'This link leads out of the app, to {{host}}. Sometimes scams can happen when clicking unknown links.',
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
    notices: 'Notices',
    clearAll: 'Clear all',
    editPhoto: 'Edit photo',
    stickers: 'Stickers',
    remove: 'Remove',
    start: 'Start',
    end: 'End',
    rowFailed: 'This could not be shown.',
  },
} as const
