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
  busyMessage: 'আমাদের সার্ভারে এখন অনেক চাপ। একটু পরে আবার চেষ্টা করুন।',
  understood: 'ঠিক আছে, বুঝেছি',
}
