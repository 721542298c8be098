import { API_ENDPOINTS } from '@/Core/Network'
import { server } from '@/Services/server'
import { categoriesIn } from './ContentCategory'

const fetchTree = (path: string) => async () => categoriesIn(await server.get(path))

export const fetchCategories = fetchTree(API_ENDPOINTS.categories)
export const fetchFoodCategories = fetchTree(API_ENDPOINTS.foodCategories)
export const fetchProductCategories = fetchTree(API_ENDPOINTS.productCategories)
