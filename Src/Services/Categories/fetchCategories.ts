import { API_ENDPOINTS } from '@/Core/Network'
import { cacheFor } from '@/Services/cacheFor'
import { server } from '@/Services/server'
import { parseCategories } from './ContentCategory'

const fetchFrom = (path: string) => async () => parseCategories(await server.get(path))

export const fetchCategories = fetchFrom(API_ENDPOINTS.categories)
const CACHE_MS = 600_000
export const fetchFoodCategories = cacheFor(CACHE_MS, fetchFrom(API_ENDPOINTS.foodCategories))
export const fetchProductCategories = cacheFor(CACHE_MS, fetchFrom(API_ENDPOINTS.productCategories))
