import {
  type ReactNode,
  useEffect,
  useEffectEvent,
  useRef,
  useState,
  useSyncExternalStore,
} from 'react'
import { ActivityIndicator, StyleSheet, View } from 'react-native'
import { createListeners } from '@/Platform/listeners'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { createPlayer, usePlayer } from '@/Presentation/Components/Player/player'
import { VideoLayer } from '@/Presentation/Components/Player/VideoLayer'
import { WatchClock } from '@/Presentation/Components/Player/watchClock'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { FeelsData } from '@/Services/Posts/reading/records'

interface InlineVideoProps {
  data: FeelsData
  /** Whether the video may play. If not, it is preloading or about to be unmounted. */
  isActive: boolean
  onRecordView?(): void
  onWatchTime?(seconds: number): void
  /** Receives the touches: lies above the video and below the mute button. */
  children: ReactNode
}

const VIEW_AFTER_MS = 1500
const MIN_REPORT_SEC = 5
/** Buffers little: most people scroll on after a few seconds, and they pay for mobile data. */
const BUFFER_SEC = 8

let isMuted = false
const listeners = createListeners()

/** The mute button applies to all inline videos: on a bus, the next one has to be silent too. */
function useMuted(): [boolean, () => void] {
  const muted = useSyncExternalStore(listeners.add, () => isMuted)
  const toggle = () => {
    isMuted = !muted
    listeners.notify()
  }
  return [muted, toggle]
}

/** The player in a card. Mount it only for the video that autoplays and the one to preload next. */
export function InlineVideo({
  data,
  isActive,
  onRecordView,
  onWatchTime,
  children,
}: InlineVideoProps) {
  const { t } = useTranslation()
  const [player] = useState(createPlayer)
  const isSlow = usePlayer(player, (state) => state.isSlow)
  const isGone = usePlayer(player, ({ phase }) => phase === 'gone')
  const [muted, toggleMuted] = useMuted()
  const setPlaying = useWatchReports({ isActive, onRecordView, onWatchTime })
  return (
    <>
      <VideoLayer
        video={data}
        player={player}
        mayHavePlayer
        shouldPlay={isActive}
        isInView={isActive}
        isMuted={muted}
        fit="cover"
        aheadSec={BUFFER_SEC}
        onPlaying={setPlaying}
      />
      {isSlow && isActive && (
        <View style={styles.slow}>
          <ActivityIndicator color="white" />
        </View>
      )}
      {children}
      {!isGone && (
        <RoundButton
          icon={muted ? 'volume-mute' : 'volume-high'}
          label={t(muted ? 'postCard.unmute' : 'postCard.mute')}
          size={36}
          color="on_primary"
          onPress={toggleMuted}
          style={styles.sound}
        />
      )}
    </>
  )
}

type WatchReportOptions = Pick<InlineVideoProps, 'isActive' | 'onRecordView' | 'onWatchTime'>

/** Reports one view and the time really played. Returns the player's `onPlaying` callback. */
function useWatchReports({ isActive, onRecordView, onWatchTime }: WatchReportOptions) {
  const [clock] = useState(() => new WatchClock(MIN_REPORT_SEC))
  const [isPlaying, setPlaying] = useState(false)
  const isViewReported = useRef(false)
  const reportWatchTime = useEffectEvent((seconds: number) => seconds > 0 && onWatchTime?.(seconds))
  const reportView = useEffectEvent(() => onRecordView?.())
  const isWatched = isActive && isPlaying

  useEffect(() => {
    // When the clock stops, it returns the seconds to report.
    reportWatchTime(clock.startOrStop(isWatched))
    if (!isWatched || isViewReported.current) return
    const timer = setTimeout(() => {
      isViewReported.current = true
      reportView()
    }, VIEW_AFTER_MS)
    return () => clearTimeout(timer)
  }, [isWatched, clock])
  useEffect(() => () => void reportWatchTime(clock.flush()), [clock])

  return setPlaying
}

const styles = StyleSheet.create({
  slow: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
  sound: { position: 'absolute', top: 12, right: 12, backgroundColor: 'rgba(0,0,0,0.4)' },
})
