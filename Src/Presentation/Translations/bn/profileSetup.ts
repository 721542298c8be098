import type { profileSetup as english } from '../en/profileSetup'
import type { Translation } from '../keys'

export const profileSetup: Translation<typeof english> = {
  chooseImage: 'প্রোফাইল ছবি বেছে নিন',
  chooseCover: 'কভার ছবি দিন',
  photoFailed: 'ছবিটি খোলা যায়নি।',
  phone: 'মোবাইল নম্বর',
  email: 'ইমেইল',
  emailHint: 'আপনার ইমেইল লিখুন',
  selected: 'বেছে নেওয়া হয়েছে',
  genders: { male: 'পুরুষ', female: 'নারী', others: 'অন্যান্য' },
  problems: {
    name: 'আপনার নাম লিখুন',
    gender: 'আপনার লিঙ্গ বেছে নিন',
    bloodGroup: 'আপনার রক্তের গ্রুপ বেছে নিন',
    birthDate: 'আপনার জন্মতারিখ বেছে নিন',
    age: 'টার্নিভেল ব্যবহার করতে বয়স কমপক্ষে {{years}} বছর হতে হবে',
    email: 'আপনার ইমেইল লিখুন',
  },
  failed: 'প্রোফাইল সেভ করা যায়নি',
  otherAccount: 'অন্য অ্যাকাউন্ট ব্যবহার করুন',
  signInToGoOn: 'আপনার প্রোফাইল সেভ হয়েছে। এগিয়ে যেতে লগইন করুন।',
  uploadFailed: {
    title: 'ছবি আপলোড হয়নি',
    image: 'আপনার প্রোফাইল ছবি আপলোড করা যায়নি, তাই অন্যরা এখনো এটি দেখতে পাচ্ছেন না।',
    cover: 'আপনার কভার ছবি আপলোড করা যায়নি, তাই অন্যরা এখনো এটি দেখতে পাচ্ছেন না।',
    both: 'আপনার প্রোফাইল ও কভার ছবি আপলোড করা যায়নি, তাই অন্যরা এখনো এগুলো দেখতে পাচ্ছেন না।',
    later: 'এখন না',
    tryAgain: 'আবার চেষ্টা করুন',
  },
}
