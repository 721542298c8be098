import { Pressable, StyleSheet, TextInput, View } from 'react-native'
import type { FeelsEffectConfig } from '@/Core/types'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'
import { Icon } from '@/Presentation/Components/Icon'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { customFont } from '@/Presentation/Theme/typography'
import { inDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { getFeelsFilterPreset } from '@/Services/Dodar/look'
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
          <CommonTypography variant="extraSmall" textStyle={styles.ready}>
            {t('recorder.caption.ready')}
          </CommonTypography>
          <LookLayers look={look} />
          <CommonTypography variant="extraSmall" fontFamily="Bold" textStyle={styles.badge}>
            {t('recorder.caption.preview')}
          </CommonTypography>
        </View>
      </View>
      <CommonTypography variant="small" color="primaryText">
        {t('recorder.caption.fieldHint')}
      </CommonTypography>
      <View style={styles.end}>
        <View style={[styles.chip, { backgroundColor: palette.base_300 }]}>
          <Icon name="sparkles" size={14} />
          <CommonTypography variant="semiRegular" fontFamily="Medium">
            {t(`recorder.filterNames.${getFeelsFilterPreset(look.filterKey).key}`)}
          </CommonTypography>
        </View>
        <Pressable
          role="button"
          onPress={() => text.length < LONGEST && onChange(withHash(text).slice(0, LONGEST))}
          style={[styles.chip, { backgroundColor: `${palette.primary}1A` }]}
        >
          <CommonTypography variant="semiRegular" fontFamily="Medium" color="primaryText">
            {t('recorder.caption.hashtags')}
          </CommonTypography>
        </Pressable>
        <CommonTypography variant="small" color="secondaryContent" textStyle={styles.count}>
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
  ready: { color: '#FFFFFF', textAlign: 'center' },
  badge: {
    position: 'absolute',
    top: 6,
    left: 6,
    paddingHorizontal: 6,
    borderRadius: 6,
    overflow: 'hidden',
    color: '#FFFFFF',
    backgroundColor: 'rgba(0, 0, 0, 0.55)',
  },
  end: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderRadius: 18,
  },
  count: { flex: 1, textAlign: 'right' },
})
