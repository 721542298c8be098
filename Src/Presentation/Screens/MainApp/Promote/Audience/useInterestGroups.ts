import { useRecord } from '@/Presentation/Loading/useRecord'
import {
  buildInterestCategoryGroups,
  type InterestCategoryGroup,
  readInterestCategoryCache,
  writeInterestCategoryCache,
} from '@/Services/Ads/interestGroups'
import { fetchCategories } from '@/Services/Categories/fetchCategories'

/** What people can be interested in, as the server sorts posts. */
export const useInterestGroups = () =>
  useRecord<InterestCategoryGroup[]>('interests', {
    load: async () => buildInterestCategoryGroups(await fetchCategories()),
    stored: readInterestCategoryCache,
    store: (groups) => groups && writeInterestCategoryCache(groups),
  })
