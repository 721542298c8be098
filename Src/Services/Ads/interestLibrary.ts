/** Interests to choose from. They are stored and sent under these English names. */
export const INTEREST_LIBRARY = {
  business: {
    all: [
      'Entrepreneurship',
      'Small business',
      'Marketing',
      'Retail business',
      'Startups',
      'E-commerce',
    ],
  },
  shopping: {
    clothing: ["Children's Clothing", "Men's Clothing", "Women's Clothing", 'Shoes (Footwear)'],
    beauty: [
      'Beauty Salons (Cosmetics)',
      'Cosmetics (Personal Care)',
      'Fragrances (Cosmetics)',
      'Hair Products (Hair Care)',
      'Spas (Personal Care)',
      'Tattoos (Body Art)',
    ],
    accessories: [
      'Dresses (Apparel)',
      'Handbags (Accessories)',
      'Jewelry (Apparel)',
      'Sunglasses (Eyewear)',
    ],
  },
  food: {
    all: ['Restaurants', 'Cafes', 'Home cooking', 'Food delivery', 'Bakeries', 'Catering'],
  },
  health: {
    all: ['Fitness', 'Wellness', 'Beauty care', 'Hair care', 'Cosmetics', 'Self care'],
  },
  entertainment: {
    all: ['Live events', 'Movies', 'Music', 'Reading', 'Television', 'Gaming'],
  },
  technology: {
    all: [
      'Computer memory',
      'Computer monitors',
      'Computer processors',
      'Desktop computers',
      'Free software',
      'Hard drives',
      'Network storage',
      'Software',
      'Tablet computers',
      'Computer servers',
    ],
  },
} as const

export type InterestGroup = keyof typeof INTEREST_LIBRARY

type Lists = { [Group in InterestGroup]: (typeof INTEREST_LIBRARY)[Group] }[InterestGroup]
type ListOf<Group> = Group extends Record<string, readonly (infer Name)[]> ? Name : never
export type LibraryInterest = ListOf<Lists>
