import type { WarmVideo } from './warmVideo.types'

export const warmVideo: WarmVideo = () => () => {}
