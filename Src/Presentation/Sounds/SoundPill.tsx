import {
  ActivityIndicator,
  Pressable,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useTranslation } from '@/Presentation/Translations/translator'

interface SoundPillProps {
  /** The title of the chosen sound; `undefined`: none is chosen. */
  title?: string
  /** Replaces the usual text that offers to choose a sound. */
  placeholder?: string
  /** The chosen sound is being downloaded; it can be removed all the same. */
  isBusy?: boolean
  onOpen(): void
  onClear(): void
  style?: StyleProp<ViewStyle>
}

/** A button that names the chosen sound, or offers to choose one. */
export function SoundPill(props: SoundPillProps) {
  const { title, placeholder, isBusy = false, onOpen, onClear, style } = props
  const { t } = useTranslation()
  return (
    <View style={[styles.pill, style]}>
      <Pressable
        role="button"
        onPress={onOpen}
        style={({ pressed }) => [styles.open, pressed && styles.pressed]}
      >
        {isBusy ? (
          <ActivityIndicator size={18} color="white" />
        ) : (
          <Icon name="musical-notes" size={18} color="white" />
        )}
        <CommonTypography
          variant="semiRegular"
          fontFamily="Medium"
          numberOfLines={1}
          textStyle={styles.text}
        >
          {title === undefined ? (placeholder ?? t('sounds.add')) : title || t('sounds.untitled')}
        </CommonTypography>
      </Pressable>
      {(isBusy || title !== undefined) && (
        <RoundButton
          icon="close-circle"
          size={36}
          color="on_primary"
          label={t('sounds.removeChosen')}
          onPress={onClear}
        />
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    maxWidth: '70%',
    minHeight: 44,
    borderRadius: 22,
    backgroundColor: 'rgba(30, 30, 34, 0.78)',
  },
  open: {
    flexShrink: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    minHeight: 44,
    paddingHorizontal: 14,
  },
  text: { flexShrink: 1, color: 'white' },
  pressed: { opacity: 0.6 },
})
