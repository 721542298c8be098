import { useEffect, useEffectEvent, useLayoutEffect } from 'react'
import { Modal, StyleSheet, View } from 'react-native'
import { OverlayRoot } from '../dialogs/Overlay'
import { ToastHost } from '../dialogs/toast'
import { usePlatformTheme } from '../look/look'
import { handleModalBack, onBack as onBackButton } from '../touch/back'
import { GestureRoot } from '../touch/GestureRoot'
import { useJustAppeared } from '../touch/secondPress'
import type { FullScreenProps } from './FullScreen.types'

/** A window above all navigation, which also extends behind the status bar. */
export function FullScreen({
  visible,
  onBack,
  animation = 'fade',
  transparent = false,
  testID,
  children,
}: FullScreenProps) {
  const { colours } = usePlatformTheme()
  const reportBack = useEffectEvent(onBack)
  // In a layout effect, so that the children's back handlers, added later, are called first.
  useLayoutEffect(() => {
    if (!visible) return
    return onBackButton(
      () => {
        reportBack()
        return true
      },
      { isOverlay: true },
    )
  }, [visible])
  const [isNew, markNew] = useJustAppeared(visible)
  useEffect(() => {
    if (visible) markNew()
  }, [visible, markNew])
  return (
    <Modal
      visible={visible}
      animationType={animation}
      // Otherwise the window is white until the first render.
      transparent
      statusBarTranslucent
      navigationBarTranslucent
      onRequestClose={handleModalBack}
    >
      <GestureRoot>
        <OverlayRoot>
          <View
            testID={testID}
            style={[
              styles.content,
              isNew && styles.ignoresPresses,
              !transparent && { backgroundColor: colours.background },
            ]}
          >
            {children}
          </View>
        </OverlayRoot>
        <ToastHost />
      </GestureRoot>
    </Modal>
  )
}

const styles = StyleSheet.create({
  content: { flex: 1 },
  ignoresPresses: { pointerEvents: 'none' },
})
