export interface VideoFacts {
  durationSec: number
  /** As it is seen: a video that was held upright is higher than wide. */
  width: number
  height: number
}

/** Neither fails; `null`: it cannot be read. */
export interface ReadVideo {
  videoFacts(address: string): Promise<VideoFacts | null>
  /** One of its pictures as a JPEG. */
  videoStill(address: string, atSec?: number): Promise<string | null>
}
