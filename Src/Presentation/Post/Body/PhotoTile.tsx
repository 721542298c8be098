import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { Picture } from '@/Platform/photos/Picture'
import { PictureFailed } from '@/Presentation/Components/Pictures/PictureFailed'
import { useFailedUrl } from '@/Presentation/Components/Pictures/useFailedUrl'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { dLightTheme } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import type { TypographyVariant } from '@/Presentation/Theme/typography'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'

interface PhotoTileProps {
  url: string
  /** The photo's position in the post, from 1. */
  number: number
  /** On the last tile: how many photos have no tile, shown as "+3". */
  hiddenCount?: number
  moreVariant?: TypographyVariant
  onPress?(url: string): void
  onSize?(size: { width: number; height: number }): void
  style?: StyleProp<ViewStyle>
}

/** One photo of a post. If it failed to load, a press retries instead of opening it. */
export function PhotoTile({
  url,
  number,
  hiddenCount = 0,
  moreVariant = 'regular',
  onPress,
  onSize,
  style,
}: PhotoTileProps) {
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  const [failedUrl, setFailedUrl] = useFailedUrl()
  const failed = failedUrl === url
  const open = onPress && (() => url && onPress(url))
  const press = failed ? () => setFailedUrl(undefined) : open
  return (
    <Pressable
      role={press && 'button'}
      aria-label={t(failed ? 'postCard.photoFailed' : 'postCard.photo', {
        number: formatDigits(number, language),
      })}
      disabled={!press}
      onPress={press}
      style={({ pressed }) => [
        { backgroundColor: palette.dark ? palette.base_300 : '#e0e0e0' },
        style,
        pressed && styles.pressed,
      ]}
    >
      {failed ? (
        <PictureFailed />
      ) : (
        <Picture
          source={url || null}
          recycleKey={url}
          onLoad={onSize}
          onError={() => setFailedUrl(url)}
          style={StyleSheet.absoluteFill}
        />
      )}
      {hiddenCount > 0 && (
        <View style={[styles.overlay, styles.more]}>
          <CommonTypography
            variant={moreVariant}
            fontFamily="Medium"
            textStyle={{ color: dLightTheme.surface4 }}
          >
            {`+${formatDigits(hiddenCount, language)}`}
          </CommonTypography>
        </View>
      )}
    </Pressable>
  )
}

const styles = StyleSheet.create({
  pressed: { opacity: 0.9 },
  overlay: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
  },
  more: { backgroundColor: 'rgba(0,0,0,.6)', pointerEvents: 'none' },
})
