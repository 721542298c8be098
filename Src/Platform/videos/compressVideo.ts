import type { CompressVideo } from './compressVideo.types'

export const compressVideo: CompressVideo = async (address) => address
