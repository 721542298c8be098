import { createRouteCache } from '@/Services/routeCache'
import type { MusicDisplayItem } from './mapMusic'

export const soundRouteCache = createRouteCache<MusicDisplayItem>()
