import { API_ENDPOINTS, BASE_URL, FetchClient } from '@/Core/Network'
import { accepted } from '@/Services/reply'
import { bearer } from '@/Services/request'
import type { ContentCategory } from './ContentCategory'

const fetchTree = (path: string) => async (token?: string | null) =>
  accepted(await FetchClient.get<ContentCategory[]>(BASE_URL + path, bearer(token)))

export const fetchCategories = fetchTree(API_ENDPOINTS.categories)
export const fetchFoodCategories = fetchTree(API_ENDPOINTS.foodCategories)
export const fetchProductCategories = fetchTree(API_ENDPOINTS.productCategories)
