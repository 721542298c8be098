import { API_ENDPOINTS } from '@/Core/Network'
import { server } from '@/Services/server'
import type { ContentCategory } from './ContentCategory'

const fetchTree = (path: string) => async (token?: string | null) =>
  server.get<ContentCategory[]>(path, token)

export const fetchCategories = fetchTree(API_ENDPOINTS.categories)
export const fetchFoodCategories = fetchTree(API_ENDPOINTS.foodCategories)
export const fetchProductCategories = fetchTree(API_ENDPOINTS.productCategories)
