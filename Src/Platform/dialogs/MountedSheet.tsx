import BottomSheet, {
  BottomSheetBackdrop,
  type BottomSheetBackdropProps,
  type BottomSheetBackgroundProps,
  BottomSheetHandle,
  type BottomSheetHandleProps,
} from '@gorhom/bottom-sheet'
import {
  createContext,
  type ReactNode,
  use,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { type LayoutChangeEvent, StyleSheet, View } from 'react-native'
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { usePlatformTheme } from '../look/look'
import { onBack } from '../touch/back'
import { focusDialog } from '../touch/focus'
import { useKeyboardHeight } from '../touch/keyboard'
import { useJustAppeared } from '../touch/secondPress'
import { Overlay } from './Overlay'
import type { SheetProps } from './Sheet.types'

// Passes the header to `Handle`. The package only takes a component for the handle, and a new
// component for each header would be remounted each time.
const Header = createContext<ReactNode>(undefined)

function Handle(props: BottomSheetHandleProps) {
  return (
    <BottomSheetHandle {...props} {...withoutLabels} accessibilityHint={null}>
      {use(Header)}
    </BottomSheetHandle>
  )
}

// Removes the package's English labels for screen readers. `accessible: false` also lets them read
// the header's elements one by one.
const withoutLabels = {
  accessible: false,
  accessibilityRole: null,
  accessibilityLabel: null,
}

/** Replaces the package's background, which has an English label for screen readers. */
const Background = ({ style }: BottomSheetBackgroundProps) => <View style={style} />

/**
 * After this time a sheet that has not opened is mounted again, and one that has not closed is
 * removed. On a busy phone a sheet can get stuck below the screen, while its backdrop blocks all
 * touches.
 */
const MAX_SLIDE_MS = 1000
const MAX_TRIES = 3

/** In a file of its own, so that its code only runs when the first sheet opens. */
export function MountedSheet({
  visible,
  onClose,
  onHidden,
  title,
  heights,
  startIndex = 0,
  header,
  backdrop = 0.5,
  dragContent = true,
  onHeightChange,
  testID,
  ref,
  children,
}: SheetProps & { onHidden(): void }) {
  const sheet = useRef<BottomSheet>(null)
  const dialog = useRef<View>(null)
  const { colours } = usePlatformTheme()
  const { top, bottom } = useSafeAreaInsets()
  const position = useSharedValue(0)
  const height = useSharedValue(0)
  const heightIndex = useSharedValue(startIndex)
  const keyboard = useKeyboardHeight()
  const [tries, setTries] = useState(1)

  const fractions = heights.map((percent) => Number.parseFloat(percent) / 100)

  // Moves the sheet up with the keyboard as far as there is space; `paddingStyle` does the rest.
  const liftStyle = useAnimatedStyle(() => ({
    transform: [{ translateY: -Math.min(keyboard.value, Math.max(0, position.value - top)) }],
  }))
  // The sheet's view always has the largest of the heights, so at a smaller one its bottom is below
  // the screen. The padding ends the content at the screen's edge, to keep its last row visible.
  // Dragging the sheet up removes this padding at once: one new layout instead of one per frame.
  const paddingStyle = useAnimatedStyle(() => {
    const highestTop = height.value * (1 - (fractions.at(-1) ?? 1))
    const restingTop = height.value * (1 - (fractions[heightIndex.value] ?? 1))
    const hiddenHeight = position.value < restingTop - 8 ? 0 : restingTop - highestTop
    const coveredHeight = keyboard.value - Math.max(0, position.value - top)
    return { paddingBottom: hiddenHeight + Math.max(bottom, coveredHeight) }
  })

  /** True for a moment after `jumpTo`, when new content has replaced what was pressed. */
  const [isContentNew, markContentNew] = useJustAppeared(false)

  useImperativeHandle(ref, () => ({
    jumpTo(index: number) {
      sheet.current?.snapToIndex(index)
      markContentNew()
    },
    close: () => setCloseRequested(true),
  }))

  const hasOpened = useRef(false)
  const isOnScreen = useEffectEvent(
    () => hasOpened.current || (position.value > 0 && position.value < height.value - 1),
  )
  const [isCloseRequested, setCloseRequested] = useState(false)
  const isClosing = isCloseRequested || !visible
  const finishClosing = () => {
    onHidden()
    if (visible) onClose()
  }
  const forceClosed = useEffectEvent(finishClosing)

  const wasShown = useRef(false)
  useEffect(() => {
    if (isClosing) {
      sheet.current?.close()
      // Removes the sheet even if the package never reports it closed, as when it has not opened.
      const timeout = setTimeout(() => forceClosed(), isOnScreen() ? MAX_SLIDE_MS : 0)
      return () => clearTimeout(timeout)
    }
    // Reopens a sheet that is closing, or follows `startIndex`. A new sheet opens by itself.
    if (wasShown.current) sheet.current?.snapToIndex(startIndex)
    wasShown.current = true
    return onBack(
      () => {
        setCloseRequested(true)
        return true
      },
      { isOverlay: true },
    )
  }, [isClosing, startIndex])

  const retryIfHidden = useEffectEvent(() => {
    // Before the first layout there is no use in mounting the sheet again.
    if (height.value === 0 || isOnScreen()) return
    if (tries < MAX_TRIES) setTries(tries + 1)
    else forceClosed()
  })
  useEffect(() => {
    if (isClosing) return
    // Each try gets more time: the phone may just be slow, and a new sheet slows it down further.
    const timer = setInterval(() => retryIfHidden(), MAX_SLIDE_MS * 3 ** (tries - 1))
    return () => clearInterval(timer)
  }, [isClosing, tries])

  useLayoutEffect(() => {
    if (!isClosing) return focusDialog(dialog.current)
  }, [isClosing])

  return (
    <Overlay isModal={!isClosing}>
      <Animated.View
        ref={dialog}
        role="dialog"
        aria-modal
        aria-label={title}
        tabIndex={-1}
        onLayout={({ nativeEvent }: LayoutChangeEvent) => {
          height.value = nativeEvent.layout.height
        }}
        style={[StyleSheet.absoluteFill, styles.container, liftStyle]}
      >
        <Header value={header}>
          <BottomSheet
            key={tries}
            ref={sheet}
            index={startIndex}
            snapPoints={heights}
            enableDynamicSizing={false}
            enablePanDownToClose
            enableContentPanningGesture={dragContent}
            // Leaves horizontal drags to the sheet's content.
            activeOffsetY={[-10, 10]}
            failOffsetX={[-10, 10]}
            animatedPosition={position}
            {...withoutLabels}
            backgroundComponent={Background}
            backgroundStyle={{ backgroundColor: colours.card, borderRadius: 24 }}
            handleComponent={Handle}
            handleIndicatorStyle={{ backgroundColor: colours.line, width: 40 }}
            backdropComponent={(props: BottomSheetBackdropProps) => (
              <BottomSheetBackdrop
                {...props}
                {...withoutLabels}
                appearsOnIndex={0}
                disappearsOnIndex={-1}
                opacity={backdrop}
              />
            )}
            onChange={(index) => {
              if (index < 0) return
              hasOpened.current = true
              heightIndex.value = index
              onHeightChange?.(index)
            }}
            onClose={finishClosing}
          >
            <View style={styles.content}>
              <Animated.View
                testID={testID}
                // Ignores presses while closing and after `jumpTo`: a double tap counts once.
                style={[
                  StyleSheet.absoluteFill,
                  (isClosing || isContentNew) && styles.ignoresPresses,
                  paddingStyle,
                ]}
              >
                {children}
              </Animated.View>
            </View>
          </BottomSheet>
        </Header>
      </Animated.View>
    </Overlay>
  )
}

const styles = StyleSheet.create({
  container: { pointerEvents: 'box-none', outlineStyle: 'solid', outlineWidth: 0 },
  // The content in this view is absolutely positioned, so that it cannot stretch the view.
  // Otherwise Android would keep the full height that the content had before the sheet was laid
  // out.
  content: { flex: 1 },
  ignoresPresses: { pointerEvents: 'none' },
})
