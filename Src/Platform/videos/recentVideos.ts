import type { RecentVideos } from './recentVideos.types'

export const recentVideos: RecentVideos = async () => []
