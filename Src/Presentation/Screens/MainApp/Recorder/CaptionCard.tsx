import { useEffect, useState } from 'react'
import { Pressable, StyleSheet, TextInput, View } from 'react-native'
import type { FeelsEffectConfig } from '@/Core/types'
import { Picture } from '@/Platform/photos/Picture'
import { saveVideoFrame } from '@/Platform/videos/videoFacts'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { fontStyle } from '@/Presentation/Theme/typography'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { getFeelsFilterPreset } from '@/Services/Dodar/look'
import { LookLayers } from './LookLayers'

const MAX_LENGTH = 500

interface CaptionCardProps {
  /** The video's file. Its first frame is shown next to the text. */
  video: string
  text: string
  onChange(text: string): void
  look: FeelsEffectConfig
}

/** Adds a "#" at the end, separated by a space from any text before it. */
const appendHash = (text: string): string =>
  !text.trim() ? '#' : /\s$/.test(text) ? `${text}#` : `${text} #`

export function CaptionCard({ video, text, onChange, look }: CaptionCardProps) {
  const { t, language } = useTranslation()
  const palette = useDravikTheme()
  const [thumbnail, setThumbnail] = useState<string | null>(null)
  useEffect(() => {
    let isMounted = true
    void saveVideoFrame(video).then((picture) => isMounted && setThumbnail(picture))
    return () => {
      isMounted = false
    }
  }, [video])
  return (
    <View style={[styles.card, { backgroundColor: surfaceColour(palette) }]}>
      <View style={styles.row}>
        <TextInput
          accessibilityLabel={t('recorder.caption.field')}
          placeholder={t('recorder.caption.field')}
          placeholderTextColor={palette.secondaryContent}
          selectionColor={palette.primary}
          multiline
          maxLength={MAX_LENGTH}
          value={text}
          onChangeText={onChange}
          style={[styles.field, { color: palette.primaryContent }]}
        />
        <View style={styles.clip}>
          <Icon name="videocam" size={24} color="#FFFFFF" />
          <Picture source={thumbnail} style={StyleSheet.absoluteFill} />
          <LookLayers look={look} />
        </View>
      </View>
      <CommonTypography variant="small" color="primaryText">
        {t('recorder.caption.fieldHint')}
      </CommonTypography>
      <View style={styles.end}>
        <View style={styles.look}>
          <Icon name="sparkles" size={14} color={palette.secondaryContent} />
          <CommonTypography variant="small" color="secondaryContent">
            {t(`recorder.filterNames.${getFeelsFilterPreset(look.filterKey).key}`)}
          </CommonTypography>
        </View>
        <Pressable
          role="button"
          onPress={() =>
            text.length < MAX_LENGTH && onChange(appendHash(text).slice(0, MAX_LENGTH))
          }
          style={[styles.chip, { backgroundColor: `${palette.primary}1A` }]}
        >
          <CommonTypography variant="semiRegular" fontFamily="Medium" color="primaryText">
            {t('recorder.caption.hashtags')}
          </CommonTypography>
        </Pressable>
        <CommonTypography variant="small" color="secondaryContent" textStyle={styles.count}>
          {t('recorder.caption.count', { count: formatDigits(text.length, language) })}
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
    ...fontStyle('Regular'),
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
  end: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  look: { flexDirection: 'row', alignItems: 'center', gap: 6 },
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
