export interface VideoFacts {
  durationSec: number
  /** The size as shown: an upright video is higher than wide. */
  width: number
  height: number
}

/** These functions never reject. `null`: the video cannot be read. */
export interface ReadVideo {
  videoFacts(address: string): Promise<VideoFacts | null>
  /** Saves one frame of the video as a JPEG. */
  videoStill(address: string, atSec?: number): Promise<string | null>
}
