import { useRef, useState } from 'react'
import { StyleSheet, Text } from 'react-native'
import { usePlatformTheme } from '../look/look'
import { ToolScreen } from '../photos/ToolScreen'
import { Video, type VideoHandle } from '../players/Video'
import { recordPlayback } from './recordPlayback.web'
import { TrimStrip } from './TrimStrip.web'
import { initialRange, moveEnd } from './trimRange'
import type { TrimmedVideoFile, TrimOptions } from './trimVideo.types'

interface TrimScreenProps {
  url: string
  durationSec: number
  options: TrimOptions
  onAnswer(video: Promise<TrimmedVideoFile> | null): void
}

export function TrimScreen({ url, durationSec, options, onAnswer }: TrimScreenProps) {
  const { colours, fonts } = usePlatformTheme()
  const limits = { durationSec, ...options }
  const [range, setRange] = useState(() => initialRange(limits))
  const [isSaving, setSaving] = useState(false)
  const player = useRef<VideoHandle>(null)

  const moveHandle = (end: 'from' | 'to', sec: number) => {
    const next = moveEnd(range, end, sec, limits)
    setRange(next)
    player.current?.seek(end === 'from' ? next.fromSec : Math.max(next.fromSec, next.toSec - 1))
  }
  return (
    <ToolScreen
      testID="TrimScreen"
      title={options.title}
      done={options.done}
      busy={isSaving}
      onCancel={() => onAnswer(null)}
      onDone={() => {
        setSaving(true)
        onAnswer(recordPlayback(url, range))
      }}
    >
      <Video
        ref={player}
        source={url}
        paused={isSaving}
        loop
        style={styles.video}
        onPosition={(sec) => {
          if (sec >= range.toSec || sec < range.fromSec - 0.5) player.current?.seek(range.fromSec)
        }}
      />
      <Text style={[styles.length, fonts.medium, { color: colours.text }]}>
        {(range.toSec - range.fromSec).toFixed(1)} s
      </Text>
      <TrimStrip url={url} durationSec={durationSec} range={range} onMove={moveHandle} />
    </ToolScreen>
  )
}

const styles = StyleSheet.create({
  video: { flex: 1, marginHorizontal: 16 },
  length: { fontSize: 15, lineHeight: 20, textAlign: 'center', paddingTop: 12 },
})
