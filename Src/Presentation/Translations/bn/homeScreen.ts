import type { TranslateEnglishHomeScreen } from '../en/homeScreen'
import type { Translation } from '../keys'
import { contest } from './contest'
import { createPost } from './createPost'
import { feed } from './feed'
import { gifs } from './gifs'
import { notificationScreen } from './notificationScreen'
import { places } from './places'
import { postCard } from './postCard'
import { settingsScreen } from './settingsScreen'

export const TranslateBengaliHomeScreen: Translation<typeof TranslateEnglishHomeScreen> = {
  settingsScreen,
  notificationScreen,
  contest,
  trendingFeels: { title: 'ট্রেন্ডিং ডোডার', viewAll: 'সব দেখুন' },
  createPost,
  feed,
  postCard,
  places,
  gifs,
  shared: {
    somethingWentWrong: 'কিছু একটা সমস্যা হয়েছে',
    retry: 'আবার চেষ্টা করুন',
    close: 'বন্ধ করুন',
    seeMore: 'আরও দেখুন',
    seeLess: 'কম দেখুন',
    openLinkTitle: 'বাইরের লিংক খুলবেন?',
    openLinkMessage: 'আপনি কি অ্যাপের বাইরে যেতে চান? অচেনা লিংকে ক্লিক করলে প্রতারণার শিকার হতে পারেন।',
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
  },
}
