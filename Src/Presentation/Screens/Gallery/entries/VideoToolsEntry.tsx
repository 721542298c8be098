import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { effectComposer } from '@/Platform/phone/ownModules'
import { Picture } from '@/Platform/photos/Picture'
import { Video } from '@/Platform/players/Video'
import { changeSpeed } from '@/Platform/videos/changeSpeed'
import { compressVideo } from '@/Platform/videos/compressVideo'
import { recentVideos } from '@/Platform/videos/recentVideos'
import { trimVideo } from '@/Platform/videos/trimVideo'
import { readVideoInfo, saveVideoFrame } from '@/Platform/videos/videoFacts'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { Example } from './Example'

const redFilter = {
  filterTint: '#FF0000',
  filterOpacity: 0.8,
  accentTint: '#FFFFFF',
  accentOpacity: 0,
  smoothAmount: 0,
  toneAmount: 0,
  warmthAmount: 0,
  brightenAmount: 0,
  definitionAmount: 0,
  contourAmount: 0,
  faceFilterOverlay: null,
}

export function VideoToolsEntry() {
  const [output, setOutput] = useState('–')
  const [video, setVideo] = useState('file:///gone.mp4')
  const [previewUrl, setPreviewUrl] = useState<string | null>(null)

  const showVideo = async (url: string) => {
    setVideo(url)
    setPreviewUrl(await saveVideoFrame(url, 0.2))
    return readVideoInfo(url)
  }
  const actions: Record<string, () => Promise<unknown>> = {
    'Latest video': async () => {
      const [latest] = await recentVideos(1)
      return latest ? showVideo(latest.address) : 'none'
    },
    'Cut it': async () => {
      const trimmed = await trimVideo(video, { title: 'Profile video', minSec: 1, maxSec: 5 })
      return trimmed && showVideo(trimmed.address)
    },
    'Twice as fast': async () => showVideo(await changeSpeed(video, 2)),
    'Make it red': async () => {
      const composedUrl = await effectComposer()?.composeVideo?.(video, redFilter)
      return typeof composedUrl === 'string' ? showVideo(composedUrl) : 'not on this phone'
    },
    'Make it smaller': async () => showVideo(await compressVideo(video, { bitRate: 1_000_000 })),
  }
  const run = async (action: () => Promise<unknown>) => {
    setOutput('…')
    try {
      setOutput(JSON.stringify(await action()))
    } catch (error) {
      setOutput(String(error))
    }
  }
  return (
    <View testID="video-tools" style={styles.tools}>
      {Object.entries(actions).map(([label, action]) => (
        <CommonButton key={label} label={label} onPress={() => run(action)} />
      ))}
      <Example name="Answer">
        <CommonTypography testID="video-tools-answer">{output}</CommonTypography>
      </Example>
      {previewUrl && (
        <View style={styles.media}>
          <Picture source={previewUrl} alt="Still" style={styles.clip} />
          <Video source={video} paused muted style={styles.clip} />
        </View>
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  tools: { gap: 8 },
  media: { flexDirection: 'row', gap: 8 },
  clip: { width: 120, height: 200 },
})
