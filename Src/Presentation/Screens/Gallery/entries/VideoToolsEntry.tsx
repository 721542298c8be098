import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { effectComposer } from '@/Platform/phone/ownModules'
import { Picture } from '@/Platform/photos/Picture'
import { Video } from '@/Platform/players/Video'
import { changeSpeed } from '@/Platform/videos/changeSpeed'
import { compressVideo } from '@/Platform/videos/compressVideo'
import { recentVideos } from '@/Platform/videos/recentVideos'
import { trimVideo } from '@/Platform/videos/trimVideo'
import { videoFacts, videoStill } from '@/Platform/videos/videoFacts'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { State } from './State'

const redLook = {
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
  const [answer, setAnswer] = useState('–')
  const [video, setVideo] = useState('file:///gone.mp4')
  const [still, setStill] = useState<string | null>(null)

  const show = async (address: string) => {
    setVideo(address)
    setStill(await videoStill(address, 0.2))
    return videoFacts(address)
  }
  const tools: Record<string, () => Promise<unknown>> = {
    'Latest video': async () => {
      const [latest] = await recentVideos(1)
      return latest ? show(latest.address) : 'none'
    },
    'Cut it': async () => {
      const part = await trimVideo(video, { title: 'Profile video', minSec: 1, maxSec: 5 })
      return part && show(part.address)
    },
    'Twice as fast': async () => show(await changeSpeed(video, 2)),
    'Make it red': async () => {
      const made = await effectComposer()?.composeVideo?.(video, redLook)
      return typeof made === 'string' ? show(made) : 'not on this phone'
    },
    'Make it smaller': async () => show(await compressVideo(video, { bitRate: 1_000_000 })),
  }
  const run = async (tool: () => Promise<unknown>) => {
    setAnswer('…')
    try {
      setAnswer(JSON.stringify(await tool()))
    } catch (error) {
      setAnswer(String(error))
    }
  }
  return (
    <View testID="video-tools" style={styles.tools}>
      {Object.entries(tools).map(([label, tool]) => (
        <CommonButton key={label} label={label} onPress={() => run(tool)} />
      ))}
      <State name="Answer">
        <CommonTypography testID="video-tools-answer">{answer}</CommonTypography>
      </State>
      {still && (
        <View style={styles.media}>
          <Picture source={still} alt="Still" style={styles.clip} />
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
