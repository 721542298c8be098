import { API_ENDPOINTS } from '@/Core/Network'
import { sentIn } from '@/Services/sentIn'
import { server } from '@/Services/server'
import { categoriesIn } from './ContentCategory'

const fetchTree = (path: string) => async (token?: string | null) =>
  categoriesIn(sentIn(await server.get(path, token)))

export const fetchCategories = fetchTree(API_ENDPOINTS.categories)
export const fetchFoodCategories = fetchTree(API_ENDPOINTS.foodCategories)
export const fetchProductCategories = fetchTree(API_ENDPOINTS.productCategories)
