import { useRecord } from '@/Presentation/Loading/useRecord'
import {
  buildInterestCategoryGroups,
  type InterestCategoryGroup,
  readInterestCategoryCache,
  writeInterestCategoryCache,
} from '@/Services/Ads/interestGroups'
import { fetchCategories } from '@/Services/Categories/fetchCategories'

/** The interests to choose from: the server's post categories, cached. */
export const useInterestGroups = () =>
  useRecord<InterestCategoryGroup[]>('interests', {
    load: async () => buildInterestCategoryGroups(await fetchCategories()),
    getCached: readInterestCategoryCache,
    saveToCache: (groups) => groups && writeInterestCategoryCache(groups),
  })
