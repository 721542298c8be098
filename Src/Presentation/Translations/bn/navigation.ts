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
  pageLost: '{{name}} পেজে আপনার আর অ্যাক্সেস নেই',
  pageLostMessage: 'আপনি এখন নিজের প্রোফাইলে আছেন।',
  sessionEnded: 'আপনি লগআউট হয়ে গেছেন',
  sessionEndedMessage: 'এই ফোনে আপনার লগইন শেষ হয়ে গেছে। আবার লগইন করুন।',
}
