import { Pressable, StyleSheet } from 'react-native'
import { resolveImageUrl } from '@/Core/Network'
import { Picture } from '@/Platform/photos/Picture'
import { IC_TARNIVEL_LOGO } from '@/Presentation/Assets/images'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { translateServerName } from '@/Presentation/Translations/serverNames'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { ContentCategory } from '@/Services/Categories/ContentCategory'

interface SingleFollowCardProps {
  category: ContentCategory
  picked: boolean
  onPress: () => void
}

export function SingleFollowCard({ category, picked, onPress }: SingleFollowCardProps) {
  const palette = useDravikTheme()
  const { Rp } = useResponsiveSize()
  const { language } = useTranslation()
  const { image, icon } = category
  const name = translateServerName(category.name, language)
  const imageUrl = resolveImageUrl(image || icon)
  const [cardSize, imageSize] = [Rp(280), Rp(120)]
  return (
    <Pressable
      role="checkbox"
      aria-checked={picked}
      accessibilityLabel={name}
      onPress={onPress}
      style={[
        styles.card,
        { width: cardSize, height: cardSize, backgroundColor: palette.base_100 },
        picked
          ? [styles.picked, { borderColor: palette.primary }]
          : { borderColor: `${palette.text5}${palette.dark ? '99' : '40'}` },
      ]}
    >
      <Picture
        source={imageUrl || IC_TARNIVEL_LOGO}
        fit={imageUrl ? 'cover' : 'contain'}
        style={{ width: imageSize, height: imageSize, borderRadius: imageUrl ? imageSize / 2 : 0 }}
      />
      <CommonTypography
        variant="small"
        fontFamily={picked ? 'Bold' : 'Regular'}
        numberOfLines={1}
        color={picked ? 'primaryText' : 'text1'}
      >
        {name}
      </CommonTypography>
    </Pressable>
  )
}

const styles = StyleSheet.create({
  card: {
    alignItems: 'center',
    justifyContent: 'center',
    gap: 10,
    padding: 6,
    borderWidth: 1,
    borderRadius: 16,
  },
  picked: { borderWidth: 2, boxShadow: '0 4px 12px rgba(0, 0, 0, 0.12)' },
})
