import type { checkout as english } from '../en/checkout'
import type { Translation } from '../keys'

export const checkout: Translation<typeof english> = {
  title: 'পেমেন্ট',
  loading: {
    title: 'নিরাপদ পেমেন্টের পাতা লোড হচ্ছে',
    text: 'পেমেন্টের পাতার সঙ্গে সংযোগ করা হচ্ছে। এই স্ক্রিনটি বন্ধ করবেন না।',
  },
  ending: {
    title: 'আপনার পেমেন্ট যাচাই হচ্ছে',
    text: 'একটু অপেক্ষা করুন। পেমেন্ট যাচাই করে আপনাকে টার্নিভেলে ফিরিয়ে নেওয়া হচ্ছে।',
  },
  wait: 'একটু অপেক্ষা করুন...',
  noPage: 'পেমেন্টের এই পাতা খোলা যায়নি',
}
