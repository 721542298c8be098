import { View } from 'react-native'
import { Picture } from '@/Platform/photos/Picture'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useFailedUrl } from './useFailedUrl'

interface FeedAvatarProps {
  image?: string | null
  name?: string | null
  size: number
  /** By default a tint of the brand colour. */
  backgroundColor?: string
  textColor?: string
}

/** Up to two letters; "U" without a name. Bengali ones keep vowel signs and joined consonants. */
export function initialsOf(name?: string | null): string {
  const [first, second] = (name ?? '').trim().split(/\s+/)
  if (!first) return 'U'
  const letters = second
    ? [...firstLetters(first, 1), ...firstLetters(second, 1)]
    : firstLetters(first, 2)
  return letters.join('').toUpperCase()
}

const firstLetters = (word: string, count: number) =>
  (word.match(/\P{M}(?:\u09CD\P{M}|\p{M})*/gu) ?? []).slice(0, count)

/** A round profile picture. Shows the initials if there is none or it fails to load. */
export function FeedAvatar({ image, name, size, ...colours }: FeedAvatarProps) {
  const palette = useDravikTheme()
  const { backgroundColor = `${palette.primary}26`, textColor = palette.primary } = colours
  const [failedUrl, setFailedUrl] = useFailedUrl()
  const circle = { width: size, height: size, borderRadius: size / 2, backgroundColor }
  if (image?.trim() && image !== failedUrl) {
    return (
      <Picture
        source={image}
        recycleKey={image}
        onError={() => setFailedUrl(image)}
        style={circle}
      />
    )
  }
  return (
    <View style={[circle, { alignItems: 'center', justifyContent: 'center' }]}>
      <CommonTypography
        fontFamily="Bold"
        allowFontScaling={false}
        textStyle={{ color: textColor, fontSize: Math.max(12, Math.round(size * 0.34)) }}
      >
        {initialsOf(name)}
      </CommonTypography>
    </View>
  )
}
