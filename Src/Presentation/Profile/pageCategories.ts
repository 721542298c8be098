import type { TranslateFunction } from '@/Presentation/Translations/keys'

/** Keys of the translations, by the English name that the server stores. */
const KEYS = {
  Business: 'business',
  Community: 'community',
  Entertainment: 'entertainment',
  Education: 'education',
  'Non-Profit': 'nonProfit',
  'Non-profit': 'nonProfit',
  Government: 'government',
  'Health & Wellness': 'health',
  Technology: 'technology',
  'Food & Beverage': 'food',
  Shopping: 'shopping',
  'Shopping & Retail': 'retail',
  'Arts & Culture': 'arts',
  Sports: 'sports',
  Media: 'media',
  'Media & News': 'news',
  'Personal Blog': 'blog',
  Creator: 'creator',
  Other: 'others',
  Others: 'others',
} as const

export type PageCategory = keyof typeof KEYS

export const CREATE_PAGE_CATEGORIES: readonly PageCategory[] = [
  'Business',
  'Community',
  'Education',
  'Entertainment',
  'Food & Beverage',
  'Health & Wellness',
  'Media',
  'Non-profit',
  'Personal Blog',
  'Shopping',
  'Sports',
  'Technology',
  'Other',
]

export const EDIT_PAGE_CATEGORIES: readonly PageCategory[] = [
  'Business',
  'Community',
  'Entertainment',
  'Education',
  'Non-Profit',
  'Government',
  'Health & Wellness',
  'Technology',
  'Food & Beverage',
  'Shopping & Retail',
  'Arts & Culture',
  'Sports',
  'Media & News',
  'Personal Blog',
  'Creator',
  'Others',
]

/** Translates a category; one that this version does not know stays as it is. */
export const categoryLabel = (category: string, t: TranslateFunction<'homeScreen'>): string =>
  category in KEYS ? t(`editProfile.categories.${KEYS[category as PageCategory]}`) : category
