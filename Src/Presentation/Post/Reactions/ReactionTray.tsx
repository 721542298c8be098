import { type Ref, useEffect, useEffectEvent, useImperativeHandle, useRef, useState } from 'react'
import { type GestureResponderEvent, StyleSheet, View } from 'react-native'
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { Overlay } from '@/Platform/dialogs/Overlay'
import { vibrate } from '@/Platform/otherApps/sharing'
import { onBack } from '@/Platform/touch/back'
import { moveFocus } from '@/Platform/touch/focus'
import type { Finger } from '@/Platform/touch/HoldButton'
import { tellPlace } from '@/Platform/touch/place'
import type { Rect } from '@/Platform/touch/place.types'
import { SOUND_ICON_FOCUS } from '@/Presentation/Assets/sounds'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { ReactionType } from '@/Services/Posts/reading/records'
import { ReactionTrayIcon } from './ReactionTrayIcon'
import { playReactionSound } from './reactionSounds'
import { isOn, placeTray, slotAt } from './trayRules'

/** How far a finger has to move to count as sliding; less is just trembling. */
const SLIDE = 10

export interface ReactionTrayHandle {
  slide(finger: Finger): void
  lift(isWanted: boolean): void
}

interface ReactionTrayProps {
  /** The button's position on the page, comparable with `pageX` and `pageY` of a touch. */
  button: Rect
  reactionTypes: readonly ReactionType[]
  /** Focuses the first reaction: the tray was opened with a key or a screen reader. */
  takesFocus: boolean
  onChoose(kind: ReactionType): void
  onClose(): void
  /** Receives the movements of the finger that opened the tray, until it is lifted. */
  ref?: Ref<ReactionTrayHandle>
}

interface Slide {
  start: Finger
  hasBegun: boolean
  /** True for the finger that opened the tray: lifted without sliding, it leaves the tray open. */
  isFirst: boolean
}

const fingerOf = ({ nativeEvent: { pageX: x, pageY: y } }: GestureResponderEvent): Finger => ({
  x,
  y,
})

/**
 * The tray of reactions above its button. A finger on the tray, or sliding near it, points at a
 * reaction; lifting the finger chooses it. An invisible layer covers the window, so that nothing
 * else gets touches.
 */
export function ReactionTray({
  button,
  reactionTypes,
  takesFocus,
  onChoose,
  onClose,
  ref,
}: ReactionTrayProps) {
  const palette = useDravikTheme()
  const { OrientationRS } = useResponsiveSize()
  const { t } = useTranslation()
  const { top } = useSafeAreaInsets()
  const layer = useRef<View>(null)
  const [room, setRoom] = useState<Rect>()
  const [pointed, setPointed] = useState<ReactionType | null>(null)
  // A ref, as several touch events can arrive between two renders.
  const now = useRef<{ pointed: ReactionType | null; slide?: Slide }>({ pointed: null })

  const measure = () =>
    tellPlace(layer.current, (place) =>
      setRoom((prev) =>
        prev?.x === place.x && prev.y === place.y && prev.width === place.width ? prev : place,
      ),
    )
  const trayMetrics =
    room &&
    placeTray(
      { ...button, x: button.x - room.x, y: button.y - room.y },
      { width: room.width, top },
      { width: OrientationRS(332), height: OrientationRS(56), gap: OrientationRS(14) },
    )

  const opacity = useSharedValue(0)
  const appearing = useAnimatedStyle(() => ({ opacity: opacity.value }))
  const hasPlace = trayMetrics !== undefined
  useEffect(() => {
    if (hasPlace) opacity.value = withTiming(1, { duration: 150 })
  }, [opacity, hasPlace])

  const point = (kind: ReactionType | null) => {
    if (kind === now.current.pointed) return
    now.current.pointed = kind
    setPointed(kind)
    if (!kind) return
    vibrate(8)
    playReactionSound(SOUND_ICON_FOCUS)
  }

  const within = ({ x, y }: Finger): Finger => ({ x: x - (room?.x ?? 0), y: y - (room?.y ?? 0) })

  const slide = (finger: Finger) => {
    if (!trayMetrics) return
    const at = within(finger)
    now.current.slide ??= { start: at, hasBegun: false, isFirst: true }
    const current = now.current.slide
    current.hasBegun ||= Math.hypot(at.x - current.start.x, at.y - current.start.y) > SLIDE
    if (!current.hasBegun) return
    const slot = slotAt(trayMetrics, reactionTypes.length, current.start, at)
    point(slot === null ? null : (reactionTypes[slot] ?? null))
  }

  const lift = (isWanted: boolean) => {
    const { pointed: chosen, slide: last } = now.current
    now.current.slide = undefined
    point(null)
    if (!isWanted) return
    if (chosen) onChoose(chosen)
    else if (last && (last.hasBegun || !last.isFirst)) onClose()
  }

  const touch = (finger: Finger) => {
    const hasBegun = !!trayMetrics && isOn(trayMetrics, within(finger))
    now.current.slide = { start: within(finger), hasBegun, isFirst: false }
    if (hasBegun) slide(finger)
  }

  useImperativeHandle(ref, () => ({ slide, lift }))

  const close = useEffectEvent(onClose)
  useEffect(
    () =>
      onBack(
        () => {
          close()
          return true
        },
        { isOnTop: true },
      ),
    [],
  )

  return (
    <Overlay>
      <View
        ref={layer}
        testID="reaction-tray"
        style={StyleSheet.absoluteFill}
        onLayout={() => {
          measure()
          // Measures the layer again: on Android the first result can be the button's position.
          requestAnimationFrame(() => requestAnimationFrame(measure))
        }}
        onStartShouldSetResponderCapture={() => true}
        onResponderGrant={(event) => touch(fingerOf(event))}
        onResponderMove={(event) => slide(fingerOf(event))}
        onResponderRelease={(event) => {
          // Otherwise the tray closes and a browser clicks what was behind it.
          event.preventDefault()
          lift(true)
        }}
        onResponderTerminate={() => lift(false)}
      >
        {trayMetrics && (
          <Animated.View
            role="group"
            aria-label={t('reactions.choose')}
            style={[
              styles.tray,
              appearing,
              {
                left: trayMetrics.x,
                top: trayMetrics.y,
                width: trayMetrics.width,
                height: trayMetrics.height,
                borderRadius: trayMetrics.height / 2,
                backgroundColor: palette.dark ? '#171C24' : '#FFFFFF',
                // A clearer border in dark mode, where the shadow cannot be seen.
                borderColor: palette.dark ? `${palette.primaryContent}33` : palette.base_400,
              },
            ]}
          >
            {reactionTypes.map((kind, index) => (
              <ReactionTrayIcon
                key={kind}
                ref={takesFocus && index === 0 ? moveFocus : undefined}
                reactionType={kind}
                iconIndex={index}
                size={OrientationRS(34)}
                isPointed={kind === pointed}
                isOther={pointed !== null && kind !== pointed}
                onPress={() => onChoose(kind)}
              />
            ))}
          </Animated.View>
        )}
      </View>
    </Overlay>
  )
}

const styles = StyleSheet.create({
  tray: {
    position: 'absolute',
    flexDirection: 'row',
    borderWidth: 1,
    boxShadow: '0 4px 16px rgba(0, 0, 0, 0.18)',
  },
})
