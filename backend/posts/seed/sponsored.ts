import type { PhotoName } from '../../media/catalogue'
import { days, type Sketch } from './sketch'

type Offer = [
  key: string,
  label: string | null,
  url: string | undefined,
  text: string,
  photo: PhotoName,
]

/** One for each button that an advertisement can have, in turns by a page and by a person. */
const offers: Offer[] = [
  [
    'LEARN_MORE',
    'Learn more',
    'https://shobujrokto.example/how',
    'প্রথমবার রক্ত দেবেন? পাঁচ মিনিটে জেনে নিন কী হয়।',
    'sundarbans',
  ],
  [
    'SEND_MESSAGE',
    'Send message',
    undefined,
    'Going to Saudi Arabia for work? Ask me before you sign anything. Free, I promise.',
    'coxs-bazar',
  ],
  [
    'FOLLOW',
    'Follow',
    undefined,
    'আপনার জেলায় আমাদের স্বেচ্ছাসেবক আছে। Follow for requests near you.',
    'river-boats',
  ],
  [
    'SIGN_UP',
    'Sign up',
    'https://arif.example/course',
    'Arabic for beginners, eight Fridays, online. প্রথম ক্লাস ফ্রি।',
    'rainy-window',
  ],
  [
    'SHOP_NOW',
    'Shop now',
    'https://shobujrokto.example/shop',
    'Every mug pays for one blood bag.',
    'biryani',
  ],
  [
    'BOOK_NOW',
    'Book now',
    'https://arif.example/umrah',
    'উমরাহ প্যাকেজ: Dhaka, Chattogram and Sylhet, small groups.',
    'hill-sunrise',
  ],
  [
    'CONTACT_US',
    'Contact us',
    'tel:+8801700000302',
    'A blood drive at your office? We bring the beds, you bring the biscuits.',
    'old-town',
  ],
  ['NONE', null, undefined, 'ধন্যবাদ, ৪২,০০০ ব্যাগ রক্তের জন্য।', 'alpona'],
]

export const sponsored: Sketch[] = offers.map(([ctaKey, ctaLabel, ctaUrl, text, photo], index) => ({
  key: `po-ad-${ctaKey.toLowerCase().replace('_', '-')}`,
  by: index % 2 ? 107 : 'page:302',
  ago: days(2) + index * 97,
  text,
  photos: [photo],
  likes: 6 + index * 3,
  others: 40 * index,
  shares: index,
  views: 4000 + index * 911,
  sponsored: {
    campaignId: `ca-${index + 1}`,
    campaignStatus: 'running',
    ctaKey,
    ctaLabel,
    ctaUrl,
    goalLabel: ctaKey === 'FOLLOW' ? 'Followers' : 'Engagement',
    targetSummary: 'Bangladesh, 18 to 45',
  },
}))
