import { Pressable, StyleSheet, TextInput, View } from 'react-native'
import type { FeelsEffectConfig } from '@/Core/types'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'
import { Icon } from '@/Presentation/Components/Icon'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { customFont } from '@/Presentation/Theme/typography'
import { inDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { LookLayers } from './LookLayers'

const LONGEST = 500

interface CaptionCardProps {
  text: string
  onChange(text: string): void
  look: FeelsEffectConfig
}

/** A "#" with a blank before it, unless there is one or nothing to set it apart from. */
export const withHash = (text: string): string =>
  !text.trim() ? '#' : /\s$/.test(text) ? `${text}#` : `${text} #`

export function CaptionCard({ text, onChange, look }: CaptionCardProps) {
  const { t, language } = useTranslation()
  const palette = useDravikTheme()
  return (
    <View style={[styles.card, { backgroundColor: surfaceColour(palette) }]}>
      <View style={styles.row}>
        <TextInput
          accessibilityLabel={t('recorder.caption.field')}
          placeholder={t('recorder.caption.field')}
          placeholderTextColor={palette.secondaryContent}
          selectionColor={palette.primary}
          multiline
          maxLength={LONGEST}
          value={text}
          onChangeText={onChange}
          style={[styles.field, { color: palette.primaryContent }]}
        />
        <View style={styles.clip}>
          <Icon name="videocam" size={24} color="#FFFFFF" />
          <LookLayers look={look} />
        </View>
      </View>
      <View style={styles.end}>
        <Pressable
          role="button"
          onPress={() => text.length < LONGEST && onChange(withHash(text).slice(0, LONGEST))}
          style={[styles.chip, { backgroundColor: `${palette.primary}1A` }]}
        >
          <CommonTypography variant="semiRegular" fontFamily="Medium" color="primary">
            {t('recorder.caption.hashtags')}
          </CommonTypography>
        </Pressable>
        <CommonTypography variant="small" color="secondaryContent">
          {t('recorder.caption.count', { count: inDigits(text.length, language) })}
        </CommonTypography>
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  card: { gap: 10, padding: 14, borderRadius: 16 },
  row: { flexDirection: 'row', gap: 12 },
  field: {
    flex: 1,
    minWidth: 0,
    minHeight: 120,
    fontFamily: customFont.PrimaryRegular,
    fontSize: 16,
    lineHeight: 24,
    textAlignVertical: 'top',
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  clip: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 76,
    height: 120,
    borderRadius: 12,
    overflow: 'hidden',
    backgroundColor: '#17181c',
  },
  end: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  chip: { paddingHorizontal: 14, paddingVertical: 8, borderRadius: 18 },
})
