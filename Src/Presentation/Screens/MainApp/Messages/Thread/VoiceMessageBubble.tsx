import { useEffect, useRef, useState } from 'react'
import { ActivityIndicator, Pressable, StyleSheet, View } from 'react-native'
import { resolveImageUrl } from '@/Core/Network'
import { loadSound, type Sound } from '@/Platform/players/sound'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { inDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { useAppLocked } from '@/Services/AppLock/appLock'

const LOOK_MS = 200

type State = 'idle' | 'loading' | 'playing' | 'failed'

/** "1:05" */
const lengthText = (ms: number): string => {
  const seconds = Math.max(0, Math.floor(ms / 1000))
  return `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`
}

function useVoice(audioUrl: string, initialDurationMs = 0) {
  const sound = useRef<Sound>(undefined)
  const plays = useRef(0)
  const [state, setState] = useState<State>('idle')
  const [length, setLength] = useState(initialDurationMs)
  const [position, setPosition] = useState(0)

  const isLocked = useAppLocked()
  useEffect(() => {
    if (!isLocked || state !== 'playing') return
    sound.current?.pause()
    setState('idle')
  }, [isLocked, state])

  useEffect(() => {
    if (state !== 'playing') return
    const timer = setInterval(
      () => setPosition(Math.round((sound.current?.position() ?? 0) * 1000)),
      LOOK_MS,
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

  const toggle = async () => {
    if (state === 'loading') return
    if (state === 'playing') {
      sound.current?.pause()
      return setState('idle')
    }
    if (!sound.current) {
      setState('loading')
      const loaded = loadSound(resolveImageUrl(audioUrl))
      sound.current = loaded
      const facts = await loaded.ready
      // The bubble may have unmounted meanwhile, which released its sound.
      if (sound.current !== loaded) return
      if (!facts) {
        loaded.release()
        sound.current = undefined
        return setState('failed')
      }
      if (facts.durationSec > 0) setLength(Math.round(facts.durationSec * 1000))
    }
    setState('playing')
    // Resuming after a pause ends the previous `play`: ignore its callback.
    plays.current += 1
    const own = plays.current
    sound.current.play(() => {
      if (!sound.current || plays.current !== own) return
      setState('idle')
      setPosition(0)
    })
  }
  return { state, length, position, toggle }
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
  const { state, length, position, toggle } = useVoice(audioUrl, initialDurationMs)
  const isPlaying = state === 'playing'
  const [ground, sign] = isOutgoing
    ? [palette.on_primary, palette.primary]
    : [palette.primary, palette.on_primary]
  const colour = { color: isOutgoing ? palette.on_primary : palette.primaryContent }
  const share = length > 0 ? Math.min(1, position / length) : 0
  return (
    <View style={styles.row}>
      <Pressable
        role="button"
        aria-label={t(isPlaying ? 'messages.pause' : 'messages.play')}
        aria-busy={state === 'loading'}
        hitSlop={6}
        onPress={toggle}
        style={({ pressed }) => [
          styles.button,
          { backgroundColor: ground },
          pressed && styles.pressed,
        ]}
      >
        {state === 'loading' ? (
          <ActivityIndicator size={18} color={sign} />
        ) : (
          <Icon name={isPlaying ? 'pause' : 'play'} size={18} color={sign} />
        )}
      </Pressable>
      <View style={styles.grow}>
        <View style={[styles.track, { backgroundColor: `${ground}44` }]}>
          <View style={[styles.fill, { width: `${share * 100}%`, backgroundColor: ground }]} />
        </View>
        <View style={styles.words}>
          <CommonTypography variant="small" fontFamily="Medium" textStyle={[colour, styles.grow]}>
            {t(state === 'failed' ? 'messages.cannotPlay' : 'messages.voice')}
          </CommonTypography>
          <CommonTypography variant="small" textStyle={colour}>
            {inDigits(lengthText(isPlaying ? position : length), language)}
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
