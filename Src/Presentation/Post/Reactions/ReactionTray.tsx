import { type Ref, useEffect, useEffectEvent, useImperativeHandle, useRef, useState } from 'react'
import { type GestureResponderEvent, StyleSheet, View } from 'react-native'
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { Overlay } from '@/Platform/dialogs/Overlay'
import { vibrate } from '@/Platform/otherApps/sharing'
import { onBack } from '@/Platform/touch/back'
import { moveFocus } from '@/Platform/touch/focus'
import type { Finger } from '@/Platform/touch/HoldButton'
import { measureView } from '@/Platform/touch/place'
import type { Rect } from '@/Platform/touch/place.types'
import { SOUND_ICON_FOCUS } from '@/Presentation/Assets/sounds'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { ReactionType } from '@/Services/Posts/reading/records'
import { ReactionTrayIcon } from './ReactionTrayIcon'
import { playReactionSound } from './reactionSounds'
import { isInside, placeTray, reactionIndexAt } from './trayRules'

/** How far a finger has to move to count as sliding; less is just trembling. */
const MIN_SLIDE = 10

export interface ReactionTrayHandle {
  moveFinger(finger: Finger): void
  liftFinger(shouldChoose: boolean): void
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
  openedTray: boolean
}

const readFinger = ({ nativeEvent: { pageX: x, pageY: y } }: GestureResponderEvent): Finger => ({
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
  const [layerFrame, setLayerFrame] = useState<Rect>()
  const [pointed, setPointed] = useState<ReactionType | null>(null)
  // A ref, as several touch events can arrive between two renders.
  const gesture = useRef<{ pointed: ReactionType | null; slide?: Slide }>({ pointed: null })

  const measure = () =>
    measureView(layer.current, (frame) =>
      setLayerFrame((prev) =>
        prev?.x === frame.x && prev.y === frame.y && prev.width === frame.width ? prev : frame,
      ),
    )
  const trayMetrics =
    layerFrame &&
    placeTray(
      { ...button, x: button.x - layerFrame.x, y: button.y - layerFrame.y },
      { width: layerFrame.width, top },
      { width: OrientationRS(332), height: OrientationRS(56), gap: OrientationRS(14) },
    )

  const opacity = useSharedValue(0)
  const fadeStyle = useAnimatedStyle(() => ({ opacity: opacity.value }))
  const isPlaced = trayMetrics !== undefined
  useEffect(() => {
    if (isPlaced) opacity.value = withTiming(1, { duration: 150 })
  }, [opacity, isPlaced])

  const highlightReaction = (kind: ReactionType | null) => {
    if (kind === gesture.current.pointed) return
    gesture.current.pointed = kind
    setPointed(kind)
    if (!kind) return
    vibrate(8)
    playReactionSound(SOUND_ICON_FOCUS)
  }

  const toLayerPosition = ({ x, y }: Finger): Finger => ({
    x: x - (layerFrame?.x ?? 0),
    y: y - (layerFrame?.y ?? 0),
  })

  const moveFinger = (finger: Finger) => {
    if (!trayMetrics) return
    const position = toLayerPosition(finger)
    // A finger that has not touched the tray first is the one that opened it.
    gesture.current.slide ??= { start: position, hasBegun: false, openedTray: true }
    const activeSlide = gesture.current.slide
    activeSlide.hasBegun ||=
      Math.hypot(position.x - activeSlide.start.x, position.y - activeSlide.start.y) > MIN_SLIDE
    if (!activeSlide.hasBegun) return
    const index = reactionIndexAt(trayMetrics, reactionTypes.length, activeSlide.start, position)
    highlightReaction(index === null ? null : (reactionTypes[index] ?? null))
  }

  const liftFinger = (shouldChoose: boolean) => {
    const { pointed: chosen, slide: lastSlide } = gesture.current
    gesture.current.slide = undefined
    highlightReaction(null)
    if (!shouldChoose) return
    if (chosen) onChoose(chosen)
    else if (lastSlide && (lastSlide.hasBegun || !lastSlide.openedTray)) onClose()
  }

  const startTouch = (finger: Finger) => {
    const hasBegun = !!trayMetrics && isInside(trayMetrics, toLayerPosition(finger))
    gesture.current.slide = { start: toLayerPosition(finger), hasBegun, openedTray: false }
    if (hasBegun) moveFinger(finger)
  }

  useImperativeHandle(ref, () => ({ moveFinger, liftFinger }))

  const closeTray = useEffectEvent(onClose)
  useEffect(
    () =>
      onBack(
        () => {
          closeTray()
          return true
        },
        { isOverlay: true },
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
        onResponderGrant={(event) => startTouch(readFinger(event))}
        onResponderMove={(event) => moveFinger(readFinger(event))}
        onResponderRelease={(event) => {
          // Otherwise the tray closes and a browser clicks what was behind it.
          event.preventDefault()
          liftFinger(true)
        }}
        onResponderTerminate={() => liftFinger(false)}
      >
        {trayMetrics && (
          <Animated.View
            role="group"
            aria-label={t('reactions.choose')}
            style={[
              styles.tray,
              fadeStyle,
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
                isOtherPointed={pointed !== null && kind !== pointed}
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
