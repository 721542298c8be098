import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import type { IconName } from '@/Presentation/Components/Pictures/Icon'
import { useTranslation } from '@/Presentation/Translations/translator'

interface CoverButtonsProps {
  onBack(): void
  endButton?: { icon: IconName; label: string; onPress(): void }
}

/** The buttons in the upper corners of a cover. */
export function CoverButtons({ onBack, endButton }: CoverButtonsProps) {
  const { top } = useSafeAreaInsets()
  const { t } = useTranslation()
  return (
    <View style={[styles.row, { top: top + 12 }]}>
      <RoundButton
        icon="chevron-back"
        label={t('dialogs.back')}
        size={40}
        color="on_primary"
        style={styles.background}
        onPress={onBack}
      />
      {endButton && (
        <RoundButton
          icon={endButton.icon}
          label={endButton.label}
          size={40}
          color="on_primary"
          style={styles.background}
          onPress={endButton.onPress}
        />
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  row: {
    position: 'absolute',
    left: 16,
    right: 16,
    flexDirection: 'row',
    justifyContent: 'space-between',
    pointerEvents: 'box-none',
  },
  background: { backgroundColor: 'rgba(0,0,0,0.4)' },
})
