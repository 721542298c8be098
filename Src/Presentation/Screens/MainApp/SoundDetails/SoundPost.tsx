import { Pressable, StyleSheet, View } from 'react-native'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { Picture } from '@/Platform/photos/Picture'
import { FeedAvatar } from '@/Presentation/Components/Pictures/FeedAvatar'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { VerifiedBadge } from '@/Presentation/Components/Pictures/VerifiedBadge'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { openAuthor } from '@/Presentation/Post/Engagement/openAuthor'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { dayText } from '@/Presentation/Translations/dates'
import { useTranslation } from '@/Presentation/Translations/translator'
import { postRouteCache } from '@/Services/Posts/lists/postRouteCache'
import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import type { FeedItem } from '@/Services/Posts/reading/records'

/** A post that uses the sound, with its picture and author. */
export function SoundPost({ post }: { post: FeedItem }) {
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  const navigation = useAppNavigation()
  const { name, image, is_verified } = post.userDetails
  const picture = !post.is_18_plus && (post.feelsData?.videoThumbnail || post.images?.[0])
  return (
    <View style={[styles.card, { backgroundColor: surfaceColour(palette) }]}>
      <Pressable
        role="button"
        aria-label={t('sounds.openVideo', { name })}
        onPress={() => {
          const postId = postRouteCache.put(getFeedItemStableKey(post), post)
          navigation.navigate('PostDetailsScreen', { postId, isKnown: true })
        }}
        style={({ pressed }) => [
          styles.picture,
          { backgroundColor: palette.base_400 },
          pressed && styles.pressed,
        ]}
      >
        {picture && <Picture source={picture} style={StyleSheet.absoluteFill} />}
        <View style={styles.play}>
          <Icon name="play" size={16} color="white" />
        </View>
      </Pressable>
      <Pressable
        role="link"
        aria-label={t('postCard.profileOf', { name })}
        onPress={() => openAuthor(navigation, post.userDetails)}
        style={({ pressed }) => [styles.author, pressed && styles.pressed]}
      >
        <FeedAvatar image={image} name={name} size={30} />
        <View style={styles.names}>
          <View style={styles.name}>
            <CommonTypography
              variant="semiRegular"
              fontFamily="Medium"
              numberOfLines={1}
              textStyle={styles.shrinks}
            >
              {name}
            </CommonTypography>
            {is_verified && <VerifiedBadge size={14} />}
          </View>
          <CommonTypography variant="small" color="secondaryContent" numberOfLines={1}>
            {post.createdAt ? dayText(new Date(post.createdAt), language) : t('sounds.recent')}
          </CommonTypography>
        </View>
      </Pressable>
      <CommonTypography variant="small" color="secondaryContent" textStyle={styles.hint}>
        {t('sounds.tapToOpen')}
      </CommonTypography>
    </View>
  )
}

const styles = StyleSheet.create({
  card: { flex: 1, borderRadius: 14, overflow: 'hidden' },
  picture: { aspectRatio: 4 / 5 },
  play: {
    position: 'absolute',
    right: 8,
    bottom: 8,
    alignItems: 'center',
    justifyContent: 'center',
    width: 30,
    height: 30,
    borderRadius: 15,
    backgroundColor: 'rgba(0,0,0,0.5)',
  },
  author: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 50, padding: 8 },
  names: { flex: 1 },
  hint: { paddingHorizontal: 8, paddingBottom: 10 },
  name: { flexDirection: 'row', alignItems: 'center' },
  shrinks: { flexShrink: 1 },
  pressed: { opacity: 0.7 },
})
