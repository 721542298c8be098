/*
 * Derives two lists from one table of ads: the sample posts themselves and the buttons that belong
 * to them. The two are tied together by the post key, which is computed from the button in both
 * cases. A button may therefore stand in the table only once.
 */
import type { Button, PostAd } from '../../ads/campaign'
import type { PhotoName } from '../../media/catalogue'
import { days, type SamplePost } from './samplePost'

type Ad = [cta: Button, ctaUrl: string | undefined, text: string, photo: PhotoName]

/** One sponsored post for each button that an ad can have. Every second one is by a page. */
const ads: Ad[] = [
  [
    'LEARN_MORE',
    'https://shobujrokto.example/how',
    'প্রথমবার রক্ত দেবেন? পাঁচ মিনিটে জেনে নিন কী হয়।',
    'sundarbans',
  ],
  [
    'SEND_MESSAGE',
    undefined,
    'Going to Saudi Arabia for work? Ask me before you sign anything. Free, I promise.',
    'coxs-bazar',
  ],
  [
    'FOLLOW',
    undefined,
    'আপনার জেলায় আমাদের স্বেচ্ছাসেবক আছে। Follow for requests near you.',
    'river-boats',
  ],
  [
    'SIGN_UP',
    'https://arif.example/course',
    'Arabic for beginners, eight Fridays, online. প্রথম ক্লাস ফ্রি।',
    'rainy-window',
  ],
  ['SHOP_NOW', 'https://shobujrokto.example/shop', 'Every mug pays for one blood bag.', 'biryani'],
  [
    'BOOK_NOW',
    'https://arif.example/umrah',
    'উমরাহ প্যাকেজ: Dhaka, Chattogram and Sylhet, small groups.',
    'hill-sunrise',
  ],
  [
    'CONTACT_US',
    'tel:+8801700000302',
    'A blood drive at your office? We bring the beds, you bring the biscuits.',
    'old-town',
  ],
  ['NONE', undefined, 'ধন্যবাদ, ৪২,০০০ ব্যাগ রক্তের জন্য।', 'alpona'],
]

/**
 * LEARN_MORE becomes `po-ad-learn-more`. `replace` with a string changes only the first
 * underscore, which is enough for buttons of two words.
 */
const keyOf = (cta: Button) => `po-ad-${cta.toLowerCase().replace('_', '-')}`

/**
 * Figures grow with the position: the fourth ad, at index 3, is by person 107 and has 15 likes,
 * 120 other likes and 6733 views.
 */
export const sponsoredPosts: SamplePost[] = ads.map(([cta, _ctaUrl, text, photo], index) => ({
  key: keyOf(cta),
  by: index % 2 ? 107 : 'page:302',
  minutesAgo: days(2) + index * 97,
  text,
  photos: [photo],
  likes: 6 + index * 3,
  otherLikes: 40 * index,
  shares: index,
  views: 4000 + index * 911,
}))

/** The buttons of the sponsored posts. */
export const postAds: PostAd[] = ads.map(([cta, ctaUrl]) => ({ post: keyOf(cta), cta, ctaUrl }))
