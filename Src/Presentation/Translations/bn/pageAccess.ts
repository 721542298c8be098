import type { pageAccess as english } from '../en/pageAccess'
import type { Translation } from '../keys'

export const pageAccess: Translation<typeof english> = {
  inviteTitle: 'পেজ চালাতে আমন্ত্রণ জানান',
  findPeople: 'নাম বা ইউজারনেম দিয়ে খুঁজুন',
  rights: {
    full_access: 'সব কিছু',
    can_manage_messages: 'মেসেজ',
    can_create_posts: 'পোস্ট করা',
    can_manage_comments: 'মন্তব্য',
  },
  none: 'কোনো অনুমতি নেই',
  owner: 'পেজের মালিক',
  onlyFull: 'কাউকে আমন্ত্রণ জানাতে বা অনুমতি বদলাতে পেজের সব অনুমতি থাকতে হয়।',
  noPosting: '{{page}} পেজের হয়ে আপনি পোস্ট করতে পারবেন না',
  noPostingMessage: 'যিনি পেজ চালান, তাঁকে পোস্ট করার অনুমতি দিতে বলুন। অথবা নিজের প্রোফাইলে ফিরে যান।',
  noComments: '{{page}} পেজের হয়ে আপনি মন্তব্য বা রিঅ্যাক্ট করতে পারবেন না',
  noCommentsMessage: 'যিনি পেজ চালান, তাঁকে মন্তব্যের অনুমতি দিতে বলুন। অথবা নিজের প্রোফাইলে ফিরে যান।',
  notSearched: 'খোঁজা যায়নি',
  nobodyFound: 'কাউকে পাওয়া যায়নি',
  invite: 'আমন্ত্রণ জানান',
  invited: 'আমন্ত্রণ পাঠানো হয়েছে',
  notInvited: 'আমন্ত্রণ পাঠানো যায়নি',
  title: 'যাঁরা পেজ চালান',
  tabs: { PENDING: 'অপেক্ষায়', ACCEPTED: 'গ্রহণ করেছেন', REJECTED: 'ফিরিয়ে দিয়েছেন' },
  search: 'এঁদের মধ্যে খুঁজুন',
  nobody: 'এখানে কেউ নেই।',
  invitedBy: 'আমন্ত্রণ জানিয়েছেন {{name}}',
  approve: 'অনুমতি দিন',
  reopen: 'আবার অপেক্ষায় রাখুন',
  remove: 'অনুমতি তুলে নিন',
  notChanged: 'অনুমতি বদলানো যায়নি',
}
