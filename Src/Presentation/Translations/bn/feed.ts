import type { feed as english } from '../en/feed'
import type { Translation } from '../keys'

export const feed: Translation<typeof english> = {
  all: 'ফিড',
  nearby: 'আশেপাশে',
  food: 'খাবার',
  blood: 'রক্ত',
  art: 'শিল্প',
  choose: 'কী দেখতে চান',
  search: 'খুঁজুন',
  messages: 'মেসেজ',
  notifications: 'নোটিফিকেশন',
  place: 'আপনার এলাকা',
  unread: '{{label}}, নতুন {{number}}টি',
  newMessage: 'নতুন মেসেজ',
  sentGif: 'আপনাকে একটি জিআইএফ পাঠিয়েছেন',
  sentMessage: 'আপনাকে একটি মেসেজ পাঠিয়েছেন',
  ownProfile: 'আপনার প্রোফাইল',
  newPhotoPost: 'ছবিসহ নতুন পোস্ট',
  nothing: 'কোনো পোস্ট পাওয়া যায়নি',
  leftOut: 'এই ক্যাটাগরি আপনি ফিড থেকে বাদ দিয়েছেন',
  whyLeftOut: 'ফিল্টার থেকে সরালে এর পোস্ট আবার দেখা যাবে।',
  toFilter: 'ফিল্টার খুলুন',
  notLoaded: 'ফিড লোড করা যায়নি',
  notRefreshed: 'নতুন পোস্ট লোড করা যায়নি',
  noMore: 'আরও পোস্ট লোড করা যায়নি',
}
