import type { appVersion as english } from '../en/appVersion'
import type { Translation } from '../keys'

export const appVersion: Translation<typeof english> = {
  required: 'আপডেট করতে হবে',
  requiredMessage: 'অ্যাপটি ব্যবহার করতে নতুন ভার্সনে আপডেট করুন।',
  available: 'নতুন আপডেট এসেছে',
  availableMessage: 'নতুন ভার্সন এসেছে। আরও ভালোভাবে ব্যবহার করতে এখনই আপডেট করুন।',
  update: 'আপডেট করুন',
  later: 'পরে',
  busy: 'এখন অনেক চাপ',
  busyMessage:
    'আমাদের সার্ভারে এখন অনেক চাপ। খুব তাড়াতাড়ি আরও দ্রুত সার্ভার নিয়ে ফিরছি, আপনাকে জানিয়ে দেব। ধৈর্য ধরার জন্য ধন্যবাদ।',
  understood: 'ঠিক আছে, বুঝেছি',
}
