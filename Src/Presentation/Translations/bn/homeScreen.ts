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

export const trendingFeels = { title: 'ট্রেন্ডিং ডোডার', viewAll: 'সব দেখুন' }

export const shared = {
  somethingWentWrong: 'কিছু একটা সমস্যা হয়েছে',
  retry: 'আবার চেষ্টা করুন',
  notLoaded: 'লোড করা যায়নি',
  noMoreLoaded: 'আরও লোড করা যায়নি',
  outOfDate: 'এখানকার তথ্য পুরোনো হতে পারে।',
  offline: 'ইন্টারনেট সংযোগ দেখে আবার চেষ্টা করুন।',
  serverFailed: 'টার্নিভেলে এখন একটু সমস্যা হচ্ছে। কিছুক্ষণ পরে আবার চেষ্টা করুন।',
  unclear: 'নিশ্চিত হওয়া যায়নি',
  tryAgainSafely: 'কাজটি হয়তো হয়ে গেছে। আবার চেষ্টা করুন: কিছুই দুবার হবে না।',
  notShown: 'এটি হয়তো সরানো হয়েছে, বা আপনাকে আর দেখানো হচ্ছে না।',
  choose: 'বেছে নিন',
  chooseDay: 'তারিখ বেছে নিন',
  chooseTime: 'সময়',
  fewer: 'একটি কম',
  more: 'একটি বেশি',
  clearSearch: 'খোঁজা মুছুন',
  closeSearch: 'খোঁজা বন্ধ করুন',
  close: 'বন্ধ করুন',
  previousPicture: 'আগের ছবি',
  nextPicture: 'পরের ছবি',
  seeMore: 'আরও দেখুন',
  seeLess: 'কম দেখুন',
  openLinkTitle: 'বাইরের লিংক খুলবেন?',
  openLinkMessage:
    'আপনি কি অ্যাপের বাইরে যেতে চান? অচেনা লিংকে ট্যাপ করলে প্রতারণার শিকার হতে পারেন।\n\n{{host}}',
  openLink: 'খুলুন',
  verified: 'ভেরিফায়েড',
}

export const dialogs = {
  ok: 'ঠিক আছে',
  cancel: 'বাতিল',
  done: 'ঠিক আছে',
  confirm: 'নিশ্চিত করুন',
  back: 'ফিরে যান',
  copy: 'কপি করুন',
  copied: 'কপি হয়েছে',
  share: 'শেয়ার করুন',
  crop: 'ক্রপ করুন',
  chooseAccount: 'অ্যাকাউন্ট বেছে নিন',
  notices: 'নোটিফিকেশন',
  clearAll: 'সব মুছুন',
  editPhoto: 'ছবি এডিট করুন',
  stickers: 'স্টিকার',
  remove: 'সরান',
  start: 'শুরু',
  end: 'শেষ',
  rowFailed: 'এটি দেখানো গেল না।',
}
