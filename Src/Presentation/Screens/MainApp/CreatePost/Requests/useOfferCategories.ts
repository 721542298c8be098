import { useRecord } from '@/Presentation/Loading/useRecord'
import type { ContentCategory } from '@/Services/Categories/ContentCategory'
import { fetchFoodCategories, fetchProductCategories } from '@/Services/Categories/fetchCategories'
import type { RequestKind } from '@/Services/Posts/reading/requestDetails'

const withSubcategories = (categories: ContentCategory[]) =>
  categories.flatMap((category) => [category, ...(category.children ?? [])])

/** The categories of an offer and their subcategories, in one list. Blood requests have none. */
export const useOfferCategories = (kind: RequestKind) =>
  useRecord<ContentCategory[]>(kind === 'blood' ? null : kind, {
    load: async () =>
      withSubcategories(await (kind === 'food' ? fetchFoodCategories : fetchProductCategories)()),
  })
