import type { profileSetup as english } from '../en/profileSetup'
import type { Translation } from '../keys'

export const profileSetup: Translation<typeof english> = {
  chooseImage: 'প্রোফাইল ছবি বেছে নিন',
  otherAccount: 'অন্য অ্যাকাউন্ট ব্যবহার করুন',
  signInToGoOn: 'আপনার প্রোফাইল সেভ হয়েছে। এগিয়ে যেতে লগইন করুন।',
  uploadFailed: {
    title: 'ছবি আপলোড হয়নি',
    image: 'আপনার প্রোফাইল ছবি আপলোড করা যায়নি, তাই অন্যরা এখনো এটি দেখতে পাচ্ছে না।',
    cover: 'আপনার কভার ছবি আপলোড করা যায়নি, তাই অন্যরা এখনো এটি দেখতে পাচ্ছে না।',
    both: 'আপনার প্রোফাইল ও কভার ছবি আপলোড করা যায়নি, তাই অন্যরা এখনো এগুলো দেখতে পাচ্ছে না।',
    later: 'এখন না',
    tryAgain: 'আবার চেষ্টা করুন',
  },
}
