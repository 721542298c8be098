import type { Language } from './translator'

// Not from `Intl`: a phone's JavaScript engine may have no country names.
const COUNTRIES: Record<string, Record<Language, string>> = {
  AE: { en: 'United Arab Emirates', bn: 'সংযুক্ত আরব আমিরাত' },
  AU: { en: 'Australia', bn: 'অস্ট্রেলিয়া' },
  BD: { en: 'Bangladesh', bn: 'বাংলাদেশ' },
  BH: { en: 'Bahrain', bn: 'বাহরাইন' },
  BR: { en: 'Brazil', bn: 'ব্রাজিল' },
  CA: { en: 'Canada', bn: 'কানাডা' },
  CN: { en: 'China', bn: 'চীন' },
  DE: { en: 'Germany', bn: 'জার্মানি' },
  ES: { en: 'Spain', bn: 'স্পেন' },
  FR: { en: 'France', bn: 'ফ্রান্স' },
  GB: { en: 'United Kingdom', bn: 'যুক্তরাজ্য' },
  ID: { en: 'Indonesia', bn: 'ইন্দোনেশিয়া' },
  IN: { en: 'India', bn: 'ভারত' },
  IS: { en: 'Iceland', bn: 'আইসল্যান্ড' },
  IT: { en: 'Italy', bn: 'ইতালি' },
  JO: { en: 'Jordan', bn: 'জর্ডান' },
  JP: { en: 'Japan', bn: 'জাপান' },
  KR: { en: 'South Korea', bn: 'দক্ষিণ কোরিয়া' },
  KW: { en: 'Kuwait', bn: 'কুয়েত' },
  LK: { en: 'Sri Lanka', bn: 'শ্রীলঙ্কা' },
  MM: { en: 'Myanmar', bn: 'মিয়ানমার' },
  MV: { en: 'Maldives', bn: 'মালদ্বীপ' },
  MY: { en: 'Malaysia', bn: 'মালয়েশিয়া' },
  NG: { en: 'Nigeria', bn: 'নাইজেরিয়া' },
  NL: { en: 'Netherlands', bn: 'নেদারল্যান্ডস' },
  NP: { en: 'Nepal', bn: 'নেপাল' },
  OM: { en: 'Oman', bn: 'ওমান' },
  PK: { en: 'Pakistan', bn: 'পাকিস্তান' },
  QA: { en: 'Qatar', bn: 'কাতার' },
  RO: { en: 'Romania', bn: 'রোমানিয়া' },
  RU: { en: 'Russia', bn: 'রাশিয়া' },
  SA: { en: 'Saudi Arabia', bn: 'সৌদি আরব' },
  SE: { en: 'Sweden', bn: 'সুইডেন' },
  SG: { en: 'Singapore', bn: 'সিঙ্গাপুর' },
  TH: { en: 'Thailand', bn: 'থাইল্যান্ড' },
  TR: { en: 'Turkey', bn: 'তুরস্ক' },
  US: { en: 'United States', bn: 'যুক্তরাষ্ট্র' },
  VN: { en: 'Vietnam', bn: 'ভিয়েতনাম' },
}

/** The name of a country by its two-letter code; an unknown code is returned as it is. */
export const countryName = (code: string | null | undefined, language: Language) =>
  code ? (COUNTRIES[code.toUpperCase()]?.[language] ?? code) : undefined
