import type { failures as english } from '../en/failures'
import type { Translation } from '../keys'

export const failures: Translation<typeof english> = {
  any: 'কিছু একটা সমস্যা হয়েছে। আবার চেষ্টা করুন।',
  sessionOver: 'আপনার লগইনের মেয়াদ শেষ হয়েছে। আবার লগইন করুন।',
  unavailable: 'সার্ভারে এখন সমস্যা হচ্ছে। একটু পরে আবার চেষ্টা করুন।',
  late: 'অনেক বেশি সময় লাগছে। আবার চেষ্টা করুন।',
  tooLarge: 'যা পাঠাতে চেয়েছেন তা অনেক বড়, তাই পাঠানো যায়নি।',
  offline: 'নেটওয়ার্কে সমস্যা। ইন্টারনেট সংযোগ দেখে আবার চেষ্টা করুন।',
  uploadUnavailable: 'সার্ভারে সমস্যা থাকায় আপলোড হয়নি। আবার চেষ্টা করুন।',
  uploadLate: 'আপলোডে অনেক সময় লাগছে। আবার চেষ্টা করুন।',
  uploadTooLarge: 'ফাইলটি বেশি বড়, তাই আপলোড করা যায়নি।',
  uploadOffline: 'আপলোড হয়নি। ইন্টারনেট সংযোগ দেখে আবার চেষ্টা করুন।',
}
