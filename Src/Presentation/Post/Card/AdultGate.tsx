import { Pressable, StyleSheet, View, type ViewStyle } from 'react-native'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useTranslation } from '@/Presentation/Translations/translator'

interface AdultGateProps {
  /** Size and margins of the gate. If absent, it is as high as its own text. */
  frameStyle?: ViewStyle
  onReveal(): void
}

/** Shown in place of adult content until the viewer asks to see it. */
export function AdultGate({ frameStyle, onReveal }: AdultGateProps) {
  const { t } = useTranslation()
  return (
    <View style={[styles.frame, frameStyle]}>
      <Pressable
        role="button"
        onPress={onReveal}
        style={[styles.gate, !frameStyle && styles.textOnly]}
      >
        <Icon name="eye-off-outline" size={48} color="white" />
        <CommonTypography fontFamily="Bold" textStyle={styles.text}>
          {t('postCard.adultTitle')}
        </CommonTypography>
        <CommonTypography variant="semiRegular" textStyle={styles.text}>
          {t('postCard.adultReveal')}
        </CommonTypography>
      </Pressable>
    </View>
  )
}

const styles = StyleSheet.create({
  frame: { marginTop: 10, paddingHorizontal: 16 },
  gate: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    borderRadius: 8,
    backgroundColor: 'rgba(0, 0, 0, 0.85)',
  },
  textOnly: { paddingVertical: 20 },
  text: { color: 'white' },
})
