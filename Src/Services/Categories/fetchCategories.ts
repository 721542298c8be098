import { API_ENDPOINTS } from '@/Core/Network'
import { keptFor } from '@/Services/keptFor'
import { server } from '@/Services/server'
import { categoriesIn } from './ContentCategory'

const fetchTree = (path: string) => async () => categoriesIn(await server.get(path))

export const fetchCategories = fetchTree(API_ENDPOINTS.categories)
const KEPT_MS = 600_000
export const fetchFoodCategories = keptFor(KEPT_MS, fetchTree(API_ENDPOINTS.foodCategories))
export const fetchProductCategories = keptFor(KEPT_MS, fetchTree(API_ENDPOINTS.productCategories))
