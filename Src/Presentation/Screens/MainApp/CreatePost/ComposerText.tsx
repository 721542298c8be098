import { StyleSheet, View } from 'react-native'
import { GrowingInput } from '@/Platform/touch/GrowingInput'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { fontStyle } from '@/Presentation/Theme/typography'
import { useTranslation } from '@/Presentation/Translations/translator'
import { isColoured, type PostDraft } from '@/Services/Posts/drafts/draft'

const MAX_LARGE_TEXT_LENGTH = 80
const MAX_LARGE_COLOURED_LENGTH = 140

interface ComposerTextProps {
  draft: PostDraft
  onChange(text: string): void
}

/** The text field of an ordinary post. A short text without photos gets large letters. */
export function ComposerText({ draft, onChange }: ComposerTextProps) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const { text, photos, colours } = draft
  const hasColour = isColoured(draft)
  const placeholders = ['default', 'photoSingle', 'photoMultiple'] as const
  const placeholder = t(
    `createPost.placeholders.${placeholders[Math.min(2, photos.length)] ?? 'default'}`,
  )
  const isLarge = text.length <= MAX_LARGE_TEXT_LENGTH && !photos.length
  const plainStyle = {
    color: palette.primaryContent,
    fontSize: isLarge ? 24 : 16,
    ...fontStyle(isLarge ? 'Light' : 'Regular'),
  }
  const colouredStyle = {
    color: colours?.textColor,
    fontSize: text.length > MAX_LARGE_COLOURED_LENGTH ? 24 : 28,
    ...fontStyle('Bold'),
    textAlign: 'center',
  } as const
  return (
    <View style={hasColour && [styles.background, { backgroundColor: colours?.backgroundColor }]}>
      <GrowingInput
        accessibilityLabel={t('createPost.placeholders.default')}
        value={text}
        onChangeText={onChange}
        placeholder={placeholder}
        placeholderTextColor={hasColour ? `${colours?.textColor}` : palette.secondaryContent}
        style={[
          styles.text,
          hasColour ? colouredStyle : plainStyle,
          hasColour ? styles.onColour : photos.length > 0 && styles.overPhotos,
          hasColour && !text && styles.empty,
        ]}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  background: { justifyContent: 'center', minHeight: 250, marginTop: 8 },
  text: {
    minHeight: 140,
    paddingHorizontal: 16,
    paddingVertical: 12,
    textAlignVertical: 'top',
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  onColour: { minHeight: 60, textAlignVertical: 'center' },
  overPhotos: { minHeight: 64 },
  empty: { opacity: 0.5 },
})
