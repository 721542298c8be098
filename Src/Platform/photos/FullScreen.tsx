import { useEffect, useEffectEvent, useLayoutEffect } from 'react'
import { Modal, StyleSheet, View } from 'react-native'
import { OverlayRoot } from '../dialogs/Overlay'
import { ToastHost } from '../dialogs/toast'
import { usePlatformTheme } from '../look/look'
import { backInWindow, onBack as onBackButton } from '../touch/back'
import { GestureRoot } from '../touch/GestureRoot'
import { useJustAppeared } from '../touch/secondPress'
import type { FullScreenProps } from './FullScreen.types'

/** Above all navigation and behind the status bar. */
export function FullScreen({
  visible,
  onBack,
  animation = 'fade',
  transparent = false,
  testID,
  children,
}: FullScreenProps) {
  const { colours } = usePlatformTheme()
  const back = useEffectEvent(onBack)
  // Before the effects of what lies inside, whose handlers are asked first.
  useLayoutEffect(() => {
    if (!visible) return
    return onBackButton(
      () => {
        back()
        return true
      },
      { isOnTop: true },
    )
  }, [visible])
  const [isNew, renew] = useJustAppeared(visible)
  useEffect(() => {
    if (visible) renew()
  }, [visible, renew])
  return (
    <Modal
      visible={visible}
      animationType={animation}
      // Otherwise the window is white before the first drawing.
      transparent
      statusBarTranslucent
      navigationBarTranslucent
      onRequestClose={backInWindow}
    >
      <GestureRoot>
        <OverlayRoot>
          <View
            testID={testID}
            style={[
              styles.content,
              isNew && styles.deaf,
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

const styles = StyleSheet.create({ content: { flex: 1 }, deaf: { pointerEvents: 'none' } })
