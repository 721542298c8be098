import type { navigation as english } from '../en/navigation'
import type { Translation } from '../keys'

export const navigation: Translation<typeof english> = {
  tabs: {
    home: 'হোম',
    shortVideos: 'ডোডার',
    newShortVideo: 'নতুন ডোডার',
    contests: 'কনটেস্ট',
    profile: 'প্রোফাইল',
  },
  crashed: 'অ্যাপে হঠাৎ একটি সমস্যা হয়েছে। আবার চেষ্টা করুন।',
  tryAgain: 'আবার চেষ্টা করুন',
  leave: 'বের হতে আবার ব্যাক ট্যাপ করুন',
  sessionEnded: 'আপনি লগআউট হয়ে গেছেন',
  sessionEndedMessage: 'এই ফোনে আপনার লগইন শেষ হয়ে গেছে। আবার লগইন করুন।',
  toCome: 'টার্নিভেলের এই অংশের কাজ এখনো চলছে। পরের কোনো আপডেটে পেয়ে যাবেন।',
  unbuilt: {
    BloodRequestDetailsScreen: 'রক্তের অনুরোধ',
    BloodRequestRespondScreen: 'রক্ত দিন',
    ProductRequestDetailsScreen: 'খাবার ও দরকারি জিনিস',
    ProductRequestRespondScreen: 'খাবার ও দরকারি জিনিস',
    RequestDonorListScreen: 'যাঁরা সাড়া দিয়েছেন',
    RequestDonorDetailsScreen: 'সাড়া',
    CreatorDashboardScreen: 'প্রফেশনাল ড্যাশবোর্ড',
    ContentEarningsScreen: 'আয়',
    WalletScreen: 'ওয়ালেট',
    WebViewScreen: 'ওয়েব পেজ',
    PromotePostScreen: 'পোস্টের প্রচার',
    AdManagerScreen: 'বিজ্ঞাপন ম্যানেজার',
    AdCampaignDetailsScreen: 'ক্যাম্পেইন',
    AudienceEditorScreen: 'যাঁরা দেখবেন',
    ContestListScreen: 'কনটেস্ট',
    CreateContestScreen: 'নতুন কনটেস্ট',
    ContestDetailsScreen: 'কনটেস্ট',
    VerifyAccountScreen: 'অ্যাকাউন্ট ভেরিফিকেশন',
    IDVerificationScreen: 'অ্যাকাউন্ট ভেরিফিকেশন',
  },
}
