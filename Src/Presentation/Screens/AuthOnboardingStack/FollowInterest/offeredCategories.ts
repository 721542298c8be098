import type { ContentCategory } from '@/Services/Categories/ContentCategory'

/** Nobody is asked to follow what is only for adults. */
export const offeredCategories = (categories: ContentCategory[]): ContentCategory[] =>
  categories.filter(({ name, is_sensitive }) => !is_sensitive && !/18\+|sensitive/i.test(name))
