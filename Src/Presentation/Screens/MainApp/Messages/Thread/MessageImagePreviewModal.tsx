import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { Gesture, GestureDetector } from 'react-native-gesture-handler'
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { scheduleOnRN } from 'react-native-worklets'
import { FullScreen } from '@/Platform/photos/FullScreen'
import { Picture } from '@/Platform/photos/Picture'
import { Zoomable } from '@/Platform/photos/Zoomable'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { useTranslation } from '@/Presentation/Translations/translator'

interface MessageImagePreviewModalProps {
  imageUrl: string
  onClose(): void
}

/** Shows a photo or GIF from the chat in full screen. A drag up or down closes it. */
export function MessageImagePreviewModal({ imageUrl, onClose }: MessageImagePreviewModalProps) {
  return (
    <FullScreen visible onBack={onClose} transparent animation="fade">
      <Preview imageUrl={imageUrl} onClose={onClose} />
    </FullScreen>
  )
}

const FADE_DISTANCE = 260
const MIN_OPACITY = 0.25
const MIN_CLOSE_DISTANCE = 120
const MIN_CLOSE_SPEED = 800
const CLOSING_MS = 180

function Preview({ imageUrl, onClose }: { imageUrl: string; onClose(): void }) {
  const { top } = useSafeAreaInsets()
  const { t } = useTranslation()
  const [isZoomed, setZoomed] = useState(false)
  const offsetY = useSharedValue(0)
  const backdropOpacity = useSharedValue(1)

  const closeWithAnimation = () => {
    'worklet'
    offsetY.value = withTiming(0, { duration: CLOSING_MS })
    backdropOpacity.value = withTiming(0, { duration: CLOSING_MS }, (finished) => {
      if (finished) scheduleOnRN(onClose)
    })
  }
  const drag = Gesture.Pan()
    .enabled(!isZoomed)
    .maxPointers(1)
    .activeOffsetY([-10, 10])
    .onUpdate(({ translationY }) => {
      offsetY.value = translationY
      backdropOpacity.value = Math.max(MIN_OPACITY, 1 - Math.abs(translationY) / FADE_DISTANCE)
    })
    .onEnd(({ translationY, velocityY }) => {
      if (Math.abs(translationY) > MIN_CLOSE_DISTANCE || Math.abs(velocityY) > MIN_CLOSE_SPEED) {
        return closeWithAnimation()
      }
      offsetY.value = withTiming(0)
      backdropOpacity.value = withTiming(1)
    })
  const fadeStyle = useAnimatedStyle(() => ({ opacity: backdropOpacity.value }))
  const dragStyle = useAnimatedStyle(() => ({ transform: [{ translateY: offsetY.value }] }))

  return (
    <Animated.View testID="photo-preview" style={[styles.screen, fadeStyle]}>
      <GestureDetector gesture={drag}>
        <Animated.View style={[styles.photo, dragStyle]}>
          <Zoomable max={4} onZoomed={setZoomed}>
            <Picture source={imageUrl} fit="contain" style={styles.picture} />
          </Zoomable>
        </Animated.View>
      </GestureDetector>
      <View style={[styles.close, { top: top + 16 }]}>
        <RoundButton icon="close" label={t('shared.close')} color="on_primary" onPress={onClose} />
      </View>
    </Animated.View>
  )
}

const styles = StyleSheet.create({
  screen: { flex: 1, justifyContent: 'center', backgroundColor: 'rgba(2, 6, 23, 0.94)' },
  photo: { height: '78%' },
  picture: { flex: 1 },
  close: {
    position: 'absolute',
    right: 16,
    borderRadius: 22,
    backgroundColor: 'rgba(255, 255, 255, 0.14)',
  },
})
