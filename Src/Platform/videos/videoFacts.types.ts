export interface VideoInfo {
  durationSec: number
  /** The size as shown: an upright video is higher than wide. */
  width: number
  height: number
}

/** These functions never reject. `null`: the video cannot be read. */
export interface ReadVideo {
  readVideoInfo(url: string): Promise<VideoInfo | null>
  /** Saves one frame of the video as a JPEG. */
  saveVideoFrame(url: string, atSec?: number): Promise<string | null>
}
