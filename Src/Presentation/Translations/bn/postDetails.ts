import type { postDetails as english } from '../en/postDetails'
import type { Translation } from '../keys'

export const postDetails: Translation<typeof english> = {
  title: 'পোস্ট',
  unnamed: 'কোনো পোস্ট বেছে নেওয়া হয়নি',
  notFound: 'পোস্টটি পাওয়া যায়নি',
  whyNotFound: 'পোস্টটি হয়তো সরানো হয়েছে, বা আপনাকে আর দেখানো হচ্ছে না।',
  notLoaded: 'পোস্টটি লোড করা যায়নি',
}
