import { useEffect, useRef, useState } from 'react'
import { ActivityIndicator, Pressable, StyleSheet, View } from 'react-native'
import { resolveImageUrl } from '@/Core/Network'
import { loadSound, type Sound } from '@/Platform/players/sound'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { useAppLocked } from '@/Services/AppLock/appLock'

const POSITION_INTERVAL_MS = 200

type State = 'idle' | 'loading' | 'playing' | 'failed'

/** "1:05" */
const formatDuration = (ms: number): string => {
  const seconds = Math.max(0, Math.floor(ms / 1000))
  return `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`
}

function useVoicePlayer(audioUrl: string, initialDurationMs = 0) {
  const sound = useRef<Sound>(undefined)
  const playCount = useRef(0)
  const [state, setState] = useState<State>('idle')
  const [durationMs, setDurationMs] = useState(initialDurationMs)
  const [positionMs, setPositionMs] = useState(0)

  const isLocked = useAppLocked()
  useEffect(() => {
    if (!isLocked || state !== 'playing') return
    sound.current?.pause()
    setState('idle')
  }, [isLocked, state])

  useEffect(() => {
    if (state !== 'playing') return
    const timer = setInterval(
      () => setPositionMs(Math.round((sound.current?.position() ?? 0) * 1000)),
      POSITION_INTERVAL_MS,
    )
    return () => clearInterval(timer)
  }, [state])
  useEffect(
    () => () => {
      sound.current?.release()
      sound.current = undefined
    },
    [],
  )

  const togglePlayback = async () => {
    if (state === 'loading') return
    if (state === 'playing') {
      sound.current?.pause()
      return setState('idle')
    }
    if (!sound.current) {
      setState('loading')
      const loaded = loadSound(resolveImageUrl(audioUrl))
      sound.current = loaded
      const metadata = await loaded.ready
      // The bubble may have unmounted meanwhile, which released its sound.
      if (sound.current !== loaded) return
      if (!metadata) {
        loaded.release()
        sound.current = undefined
        return setState('failed')
      }
      if (metadata.durationSec > 0) setDurationMs(Math.round(metadata.durationSec * 1000))
    }
    setState('playing')
    // Resuming after a pause ends the previous `play`: ignore its callback.
    playCount.current += 1
    const playNumber = playCount.current
    sound.current.play(() => {
      if (!sound.current || playCount.current !== playNumber) return
      setState('idle')
      setPositionMs(0)
    })
  }
  return { state, durationMs, positionMs, togglePlayback }
}

interface VoiceMessageBubbleProps {
  audioUrl: string
  initialDurationMs?: number
  isOutgoing: boolean
}

export function VoiceMessageBubble({
  audioUrl,
  initialDurationMs,
  isOutgoing,
}: VoiceMessageBubbleProps) {
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  const { state, durationMs, positionMs, togglePlayback } = useVoicePlayer(
    audioUrl,
    initialDurationMs,
  )
  const isPlaying = state === 'playing'
  const [background, iconColour] = isOutgoing
    ? [palette.on_primary, palette.primary]
    : [palette.primary, palette.on_primary]
  const textStyle = { color: isOutgoing ? palette.on_primary : palette.primaryContent }
  const progress = durationMs > 0 ? Math.min(1, positionMs / durationMs) : 0
  return (
    <View style={styles.row}>
      <Pressable
        role="button"
        aria-label={t(isPlaying ? 'messages.pause' : 'messages.play')}
        aria-busy={state === 'loading'}
        hitSlop={6}
        onPress={togglePlayback}
        style={({ pressed }) => [
          styles.button,
          { backgroundColor: background },
          pressed && styles.pressed,
        ]}
      >
        {state === 'loading' ? (
          <ActivityIndicator size={18} color={iconColour} />
        ) : (
          <Icon name={isPlaying ? 'pause' : 'play'} size={18} color={iconColour} />
        )}
      </Pressable>
      <View style={styles.grow}>
        <View style={[styles.track, { backgroundColor: `${background}44` }]}>
          <View
            style={[styles.fill, { width: `${progress * 100}%`, backgroundColor: background }]}
          />
        </View>
        <View style={styles.words}>
          <CommonTypography
            variant="small"
            fontFamily="Medium"
            textStyle={[textStyle, styles.grow]}
          >
            {t(state === 'failed' ? 'messages.cannotPlay' : 'messages.voice')}
          </CommonTypography>
          <CommonTypography variant="small" textStyle={textStyle}>
            {formatDigits(formatDuration(isPlaying ? positionMs : durationMs), language)}
          </CommonTypography>
        </View>
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 10, width: 230, padding: 8 },
  button: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 36,
    height: 36,
    borderRadius: 18,
  },
  grow: { flex: 1 },
  track: { height: 6, overflow: 'hidden', borderRadius: 3 },
  fill: { height: 6, borderRadius: 3 },
  words: { flexDirection: 'row', gap: 8, marginTop: 8 },
  pressed: { opacity: 0.85 },
})
