import type { TrimVideo } from './trimVideo.types'

export type { TrimmedVideo, TrimOptions } from './trimVideo.types'

export const trimVideo: TrimVideo = async () => null
