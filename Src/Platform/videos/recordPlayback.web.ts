import { sizeWithin } from '../photos/photoSize'
import { recordStream } from './mediaRecording.web'
import { closeVideo, openVideo, seekVideo } from './openVideo.web'

interface Playback {
  fromSec?: number
  toSec?: number
  speed?: number
  /** Draws on top of each frame. */
  paint?(context: CanvasRenderingContext2D, width: number, height: number): void
}

const BIT_RATE = 5_000_000
const MAX_SIDE = 1280

/** Plays a part of a video and records it as a new file. That takes as long as playing it. */
export async function recordPlayback(
  url: string,
  { fromSec = 0, toSec, speed = 1, paint }: Playback,
): Promise<{ address: string; durationSec: number }> {
  const video = await openVideo(url)
  const audioContext = new AudioContext()
  try {
    const end = Math.min(toSec ?? video.duration, video.duration)
    const videoSize = { width: video.videoWidth, height: video.videoHeight }
    const size = sizeWithin(videoSize, MAX_SIDE, MAX_SIDE)
    const canvas = Object.assign(document.createElement('canvas'), size)
    const context = canvas.getContext('2d')
    if (!context) throw new Error('no canvas')
    const drawFrame = () => {
      context.drawImage(video, 0, 0, size.width, size.height)
      paint?.(context, size.width, size.height)
    }

    // Sends the sound to the file only, not to the loudspeaker.
    const soundOutput = audioContext.createMediaStreamDestination()
    audioContext.createMediaElementSource(video).connect(soundOutput)
    await audioContext.resume()
    await seekVideo(video, fromSec)
    drawFrame()
    const videoStream = canvas.captureStream(30)
    const stream = new MediaStream([...videoStream.getTracks(), ...soundOutput.stream.getTracks()])
    const recording = recordStream(stream, BIT_RATE)
    video.playbackRate = speed
    video.preservesPitch = true
    await playUntil(video, end, drawFrame)
    const recordedUrl = await recording.stop()
    for (const track of stream.getTracks()) track.stop()
    return { address: recordedUrl, durationSec: (end - fromSec) / speed }
  } finally {
    closeVideo(video)
    void audioContext.close()
  }
}

function playUntil(video: HTMLVideoElement, end: number, drawFrame: () => void): Promise<void> {
  return new Promise((resolve, reject) => {
    const onFrame = () => {
      drawFrame()
      if (video.currentTime < end && !video.ended) return void requestAnimationFrame(onFrame)
      video.pause()
      resolve()
    }
    video.onerror = () => reject(video.error)
    video.play().then(() => requestAnimationFrame(onFrame), reject)
  })
}
