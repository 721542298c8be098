import { createRouteCache } from '@/Services/known'
import type { MusicDisplayItem } from './mapMusic'

export const soundRouteCache = createRouteCache<MusicDisplayItem>()
