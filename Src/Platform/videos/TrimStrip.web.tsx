import { type CSSProperties, useEffect, useState } from 'react'
import { usePlatformTheme } from '../look/look'
import { closeVideo, openVideo, seekVideo } from './openVideo.web'
import type { TrimRange } from './trimRange'

interface TrimStripProps {
  url: string
  durationSec: number
  range: TrimRange
  onMove(end: 'from' | 'to', sec: number): void
}

const FRAME_COUNT = 8

/** Pictures of the video from start to end, with a handle at each end of the chosen part. */
export function TrimStrip({ url, durationSec, range, onMove }: TrimStripProps) {
  const { colours, words } = usePlatformTheme()
  const pictures = useVideoFrames(url)
  const left = (range.fromSec / durationSec) * 100
  const right = 100 - (range.toSec / durationSec) * 100
  const renderHandle = (end: 'from' | 'to', label: string, value: number) => (
    <input
      type="range"
      className="trim-handle"
      aria-label={label}
      min={0}
      max={durationSec}
      step={0.1}
      value={value}
      onChange={(event) => onMove(end, Number(event.currentTarget.value))}
    />
  )
  return (
    <div style={{ ...stripStyle, '--handle': colours.accent } as CSSProperties}>
      <style>{HANDLE_CSS}</style>
      <div style={picturesStyle}>
        {pictures.map((picture) => (
          <img key={picture} src={picture} alt="" style={pictureStyle} />
        ))}
      </div>
      <div style={{ ...shadeStyle, left: 0, width: `${left}%` }} />
      <div style={{ ...shadeStyle, right: 0, width: `${right}%` }} />
      {renderHandle('from', words.start, range.fromSec)}
      {renderHandle('to', words.end, range.toSec)}
    </div>
  )
}

function useVideoFrames(url: string): string[] {
  const [pictures, setPictures] = useState<string[]>([])
  useEffect(() => {
    let isCancelled = false
    const readFrames = async () => {
      const video = await openVideo(url)
      const width = Math.round((64 * video.videoWidth) / video.videoHeight)
      const canvas = Object.assign(document.createElement('canvas'), { width, height: 64 })
      for (let index = 0; index < FRAME_COUNT && !isCancelled; index += 1) {
        await seekVideo(video, ((index + 0.5) / FRAME_COUNT) * video.duration)
        canvas.getContext('2d')?.drawImage(video, 0, 0, width, 64)
        const picture = canvas.toDataURL('image/jpeg', 0.6)
        if (!isCancelled) setPictures((previous) => [...previous, picture])
      }
      closeVideo(video)
    }
    // Errors are ignored: the handles work without the pictures.
    readFrames().catch(() => {})
    return () => {
      isCancelled = true
    }
  }, [url])
  return pictures
}

// The two inputs cover each other, so only their handles react to the mouse.
const HANDLE_CSS = `
.trim-handle { appearance: none; position: absolute; inset: 0; width: 100%; height: 100%; margin: 0;
  background: none; pointer-events: none; touch-action: none }
.trim-handle::-webkit-slider-thumb { appearance: none; pointer-events: auto; width: 14px; height: 64px;
  border-radius: 5px; background: var(--handle); cursor: ew-resize }
.trim-handle::-moz-range-thumb { pointer-events: auto; width: 14px; height: 64px; border: 0;
  border-radius: 5px; background: var(--handle); cursor: ew-resize }`

const stripStyle: CSSProperties = { position: 'relative', height: 64, margin: '12px 16px' }
const picturesStyle: CSSProperties = {
  display: 'flex',
  height: '100%',
  borderRadius: 8,
  overflow: 'hidden',
  background: '#808080',
}
const pictureStyle: CSSProperties = { flex: 1, minWidth: 0, height: '100%', objectFit: 'cover' }
const shadeStyle: CSSProperties = {
  position: 'absolute',
  top: 0,
  bottom: 0,
  background: 'rgba(0, 0, 0, 0.6)',
}
