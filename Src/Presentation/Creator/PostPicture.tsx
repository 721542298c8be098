import { StyleSheet, View } from 'react-native'
import { resolveImageUrl } from '@/Core/Network'
import { Picture } from '@/Platform/photos/Picture'
import { Icon, type IconName } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { useEarningsFormat } from '@/Presentation/Wallet/useEarningsFormat'

export type PostKind = 'flick' | 'video' | 'photo' | 'text' | 'post'

const KIND_STYLES: Record<PostKind, [IconName, string]> = {
  flick: ['flash-outline', '#B45309'],
  video: ['videocam-outline', '#4F46E5'],
  photo: ['image-outline', '#0369A1'],
  text: ['document-text-outline', '#475569'],
  post: ['document-text-outline', '#475569'],
}

/** The thumbnail of a post with a label for its kind, for lists of statistics. */
export function PostPicture(props: { kind: PostKind; picture?: string; size: number }) {
  const { kind, picture, size } = props
  const { t } = useTranslation()
  const [icon, colour] = KIND_STYLES[kind]
  // On a small picture the play icon would be under the label.
  const showsPlayIcon = size >= 72 && (kind === 'video' || kind === 'flick')
  return (
    <View style={[styles.picture, { width: size, height: size, backgroundColor: `${colour}1F` }]}>
      {picture ? (
        <>
          <Picture
            source={resolveImageUrl(picture) || picture}
            recycleKey={picture}
            style={StyleSheet.absoluteFill}
          />
          {showsPlayIcon && (
            <View style={styles.playIcon}>
              <Icon name="play" size={14} color="#FFFFFF" />
            </View>
          )}
        </>
      ) : (
        <Icon name={icon} size={size / 3} color={colour} />
      )}
      <View style={[styles.kind, { backgroundColor: colour }]}>
        <CommonTypography
          variant="ultraSmall"
          fontFamily="Bold"
          allowFontScaling={false}
          textStyle={styles.white}
        >
          {t(`creator.content.kinds.${kind}`)}
        </CommonTypography>
      </View>
    </View>
  )
}

/** How often a post was seen, liked and commented on. */
export function PostFigures(props: { views?: number; likes?: number; comments?: number }) {
  const { views, likes, comments } = props
  const { formatCount } = useEarningsFormat()
  return (
    <View style={styles.figures}>
      <Count icon="eye-outline" value={formatCount(views)} />
      <Count icon="heart-outline" value={formatCount(likes)} />
      <Count icon="chatbubble-outline" value={formatCount(comments)} />
    </View>
  )
}

function Count({ icon, value }: { icon: IconName; value: string }) {
  const palette = useDravikTheme()
  return (
    <View style={styles.count}>
      <Icon name={icon} size={13} color={palette.secondaryContent} />
      <CommonTypography variant="small" color="secondaryContent">
        {value}
      </CommonTypography>
    </View>
  )
}

const styles = StyleSheet.create({
  picture: { alignItems: 'center', justifyContent: 'center', borderRadius: 10, overflow: 'hidden' },
  playIcon: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 28,
    height: 28,
    borderRadius: 14,
    backgroundColor: '#111827B8',
  },
  kind: {
    position: 'absolute',
    left: 4,
    top: 4,
    paddingHorizontal: 5,
    paddingVertical: 2,
    borderRadius: 4,
  },
  white: { color: '#FFFFFF' },
  figures: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 12, rowGap: 2 },
  count: { flexDirection: 'row', alignItems: 'center', gap: 4 },
})
