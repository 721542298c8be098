import type { appLock as english } from '../en/appLock'
import type { Translation } from '../keys'

export const appLock: Translation<typeof english> = {
  title: 'অ্যাপ লক',
  subtitle: 'অ্যাকাউন্টটি খুলতে আপনার ৬ সংখ্যার পিন দিন।',
  hint: '{{length}}টি সংখ্যা দিন',
  entered: '{{length}}টির মধ্যে {{entered}}টি সংখ্যা দেওয়া হয়েছে',
  erase: 'মুছুন',
  unlock: 'খুলুন',
  wrong: 'পিন ভুল হয়েছে। আর {{count}} বার চেষ্টা করতে পারবেন।',
  wrong_plural: 'পিন ভুল হয়েছে। আর {{count}} বার চেষ্টা করতে পারবেন।',
  lockedOut: 'অনেকবার ভুল পিন দেওয়া হয়েছে। {{time}} পর আবার চেষ্টা করুন।',
  unknown: 'পিনটি যাচাই করা যায়নি। ইন্টারনেট সংযোগ দেখে আবার চেষ্টা করুন।',
  forgotten: 'পিন ভুলে গেছেন?',
  forgottenHelp:
    'আপনার অ্যাকাউন্টের ইমেইল ঠিকানা থেকে {{email}}-এ লিখুন। আপনিই কি না নিশ্চিত হয়ে আমরা পিনটি বন্ধ করে দেব।',
}
