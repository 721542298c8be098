import type { TranslateEnglishHomeScreen } from '../en/homeScreen'
import type { Translation } from '../keys'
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

export const TranslateBengaliHomeScreen: Translation<typeof TranslateEnglishHomeScreen> = {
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
  trendingFeels: { title: 'ট্রেন্ডিং ডোডার', viewAll: 'সব দেখুন' },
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
    somethingWentWrong: 'কিছু একটা সমস্যা হয়েছে',
    retry: 'আবার চেষ্টা করুন',
    notLoaded: 'লোড করা যায়নি',
    noMoreLoaded: 'আরও লোড করা যায়নি',
    offline: 'ইন্টারনেট সংযোগ দেখে আবার চেষ্টা করুন।',
    serverFailed: 'টার্নিভেলে এখন একটু সমস্যা হচ্ছে। কিছুক্ষণ পরে আবার চেষ্টা করুন।',
    close: 'বন্ধ করুন',
    previousPicture: 'আগের ছবি',
    nextPicture: 'পরের ছবি',
    seeMore: 'আরও দেখুন',
    seeLess: 'কম দেখুন',
    openLinkTitle: 'বাইরের লিংক খুলবেন?',
    openLinkMessage:
      'লিংকটি আপনাকে অ্যাপের বাইরে {{host}} সাইটে নিয়ে যাবে। অচেনা লিংকে ক্লিক করলে প্রতারণার শিকার হতে পারেন।',
    openLink: 'খুলুন',
    verified: 'ভেরিফাইড',
  },
  dialogs: {
    ok: 'ঠিক আছে',
    cancel: 'বাতিল',
    done: 'হয়ে গেছে',
    confirm: 'নিশ্চিত করুন',
    back: 'ফিরে যান',
    copy: 'কপি করুন',
    copied: 'কপি হয়েছে',
    share: 'শেয়ার করুন',
    crop: 'ক্রপ করুন',
    chooseAccount: 'অ্যাকাউন্ট বেছে নিন',
    notices: 'নোটিফিকেশন',
    clearAll: 'সব মুছুন',
    editPhoto: 'ছবি সম্পাদনা',
    stickers: 'স্টিকার',
    remove: 'সরান',
    start: 'শুরু',
    end: 'শেষ',
    rowFailed: 'এটি দেখানো গেল না।',
  },
}
