// Re-exported instead of merged into one object, so that each file loads when first used.
export { appLock } from './appLock'
export { appVersion } from './appVersion'
export { audience } from './audience'
export { badge } from './badge'
export { campaigns } from './campaigns'
export { checkout } from './checkout'
export { comments } from './comments'
export { contest } from './contest'
export { createPost } from './createPost'
export { creator } from './creator'
export { devices } from './devices'
export { dodar } from './dodar'
export { editProfile } from './editProfile'
export { failures } from './failures'
export { feed } from './feed'
export { flick } from './flick'
export { gifs } from './gifs'
export { legal } from './legal'
export { messages } from './messages'
export { navigation } from './navigation'
export { notificationScreen } from './notificationScreen'
export { pageAccess } from './pageAccess'
export { people } from './people'
export { places } from './places'
export { postAnalytics } from './postAnalytics'
export { postCard } from './postCard'
export { postDetails } from './postDetails'
export { postMenu } from './postMenu'
export { privacy } from './privacy'
export { profile } from './profile'
export { promote } from './promote'
export { reactions } from './reactions'
export { recorder } from './recorder'
export { report } from './report'
export { saved } from './saved'
export { search } from './search'
export { settingsScreen } from './settingsScreen'
export { sharing } from './sharing'
export { sounds } from './sounds'
export { stories } from './stories'
export { support } from './support'
export { uploads } from './uploads'
export { wallet } from './wallet'

export const trendingFeels = { title: 'Trending Dodar', viewAll: 'View All' } as const

export const shared = {
  somethingWentWrong: 'Something went wrong',
  retry: 'Retry',
  notLoaded: "Couldn't load this",
  noMoreLoaded: "Couldn't load more",
  outOfDate: 'This may be out of date.',
  offline: 'Check your internet connection and try again.',
  serverFailed: 'Tarnivel has a problem right now. Please try again in a moment.',
  unclear: 'We couldn’t confirm it',
  tryAgainSafely: 'It may have worked all the same. Try again: nothing happens twice.',
  notShown: 'It may have been removed, or it is no longer shown to you.',
  choose: 'Choose',
  chooseDay: 'Choose a day',
  chooseTime: 'Time',
  fewer: 'One less',
  more: 'One more',
  clearSearch: 'Clear the search',
  closeSearch: 'Close search',
  close: 'Close',
  previousPicture: 'Previous picture',
  nextPicture: 'Next picture',
  seeMore: 'See more',
  seeLess: 'See less',
  openLinkTitle: 'Open external link?',
  openLinkMessage:
    'Are you sure you want to go outside of the app? Sometimes scams can happen when clicking unknown links.\n\n{{host}}',
  openLink: 'Open',
  verified: 'Verified',
} as const

// Texts of the dialogs and tools in `Platform`.
export const dialogs = {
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
} as const
