import { translateServerName } from '@/Presentation/Translations/serverNames'
import type { Language } from '@/Presentation/Translations/translator'
import { PATH_SEPARATOR } from '@/Services/Ads/interestGroups'
import type { LibraryInterest } from '@/Services/Ads/interestLibrary'

/** Names for display only: interests are stored and sent by their English names. */
const BENGALI_NAMES: Record<LibraryInterest, string> = {
  Entrepreneurship: 'উদ্যোক্তা',
  'Small business': 'ছোট ব্যবসা',
  Marketing: 'মার্কেটিং',
  'Retail business': 'খুচরা ব্যবসা',
  Startups: 'স্টার্টআপ',
  'E-commerce': 'অনলাইন কেনাবেচা',
  "Children's Clothing": 'বাচ্চাদের পোশাক',
  "Men's Clothing": 'ছেলেদের পোশাক',
  "Women's Clothing": 'মেয়েদের পোশাক',
  'Shoes (Footwear)': 'জুতা',
  'Beauty Salons (Cosmetics)': 'বিউটি পার্লার',
  'Cosmetics (Personal Care)': 'কসমেটিকস',
  'Fragrances (Cosmetics)': 'পারফিউম',
  'Hair Products (Hair Care)': 'চুলের পণ্য',
  'Spas (Personal Care)': 'স্পা',
  'Tattoos (Body Art)': 'ট্যাটু',
  'Dresses (Apparel)': 'জামা',
  'Handbags (Accessories)': 'হ্যান্ডব্যাগ',
  'Jewelry (Apparel)': 'গয়না',
  'Sunglasses (Eyewear)': 'সানগ্লাস',
  Restaurants: 'রেস্টুরেন্ট',
  Cafes: 'ক্যাফে',
  'Home cooking': 'ঘরের রান্না',
  'Food delivery': 'ফুড ডেলিভারি',
  Bakeries: 'বেকারি',
  Catering: 'ক্যাটারিং',
  Fitness: 'ফিটনেস',
  Wellness: 'সুস্থ থাকা',
  'Beauty care': 'রূপচর্চা',
  'Hair care': 'চুলের যত্ন',
  Cosmetics: 'মেকআপ',
  'Self care': 'নিজের যত্ন',
  'Live events': 'অনুষ্ঠান',
  Movies: 'সিনেমা',
  Music: 'গান',
  Reading: 'বই পড়া',
  Television: 'টেলিভিশন',
  Gaming: 'গেম',
  'Computer memory': 'কম্পিউটার মেমোরি',
  'Computer monitors': 'মনিটর',
  'Computer processors': 'প্রসেসর',
  'Desktop computers': 'ডেস্কটপ কম্পিউটার',
  'Free software': 'ফ্রি সফটওয়্যার',
  'Hard drives': 'হার্ড ড্রাইভ',
  'Network storage': 'নেটওয়ার্ক স্টোরেজ',
  Software: 'সফটওয়্যার',
  'Tablet computers': 'ট্যাব',
  'Computer servers': 'সার্ভার',
}

/** The name of an interest, or of a category that contains it, in the given language. */
export const interestName = (name: string, language: Language): string =>
  (language === 'bn' && BENGALI_NAMES[name as LibraryInterest]) ||
  translateServerName(name, language)

/** Translates an interest with its parent categories: "Food > Tea". */
export const interestPath = (displayLabel: string, language: Language): string =>
  displayLabel
    .split(PATH_SEPARATOR)
    .map((name) => interestName(name, language))
    .join(PATH_SEPARATOR)
