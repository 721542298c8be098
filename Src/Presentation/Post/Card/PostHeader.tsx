import { Pressable, StyleSheet, View } from 'react-native'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { Picture } from '@/Platform/photos/Picture'
import { pressedState } from '@/Platform/touch/pressedState'
import { IC_3_DOT } from '@/Presentation/Assets/images'
import { FeedAvatar } from '@/Presentation/Components/Pictures/FeedAvatar'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { VerifiedBadge } from '@/Presentation/Components/Pictures/VerifiedBadge'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { joinTexts } from '@/Presentation/Components/Texts/joinTexts'
import { LineBelow } from '@/Presentation/Components/Texts/LineBelow'
import { useNow } from '@/Presentation/Hooks/useNow'
import { openAuthor } from '@/Presentation/Post/Engagement/openAuthor'
import { useAsYourselfText } from '@/Presentation/Relations/useAsYourselfText'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { postAge } from '@/Services/timestamps'

interface PostHeaderProps {
  post: FeedItem
  isFollowing: boolean
  /** If absent, there is no follow button. */
  onFollow?(): void
  onMenu(): void
}

/** The author of a post, its age or "Promoted", and the buttons to follow and to open the menu. */
export function PostHeader({ post, isFollowing, onFollow, onMenu }: PostHeaderProps) {
  const palette = useDravikTheme()
  const { OrientationRS } = useResponsiveSize()
  const { t, language } = useTranslation()
  const navigation = useAppNavigation()
  const asYourselfText = useAsYourselfText()
  const author = post.userDetails
  const name = author.name ?? ''
  const now = useNow()
  const subtitle = post.isSponsored ? t('postCard.promoted') : postAge(post, language, now)

  return (
    <View style={styles.row}>
      <Pressable
        role="link"
        aria-label={joinTexts(t('postCard.profileOf', { name }), subtitle)}
        onPress={() => openAuthor(navigation, author)}
        style={({ pressed }) => [styles.author, pressed && styles.pressed]}
      >
        <FeedAvatar
          image={author.image}
          name={name}
          size={OrientationRS(44)}
          backgroundColor={`${palette.primary}20`}
          textColor={palette.primary}
        />
        <View style={styles.names}>
          <View style={styles.nameLine}>
            <CommonTypography numberOfLines={1} fontFamily="Medium" textStyle={styles.name}>
              {name}
            </CommonTypography>
            {author.is_verified && <VerifiedBadge size={OrientationRS(14)} />}
          </View>
          <CommonTypography
            variant="small"
            numberOfLines={1}
            color={post.isSponsored ? 'primaryText' : 'secondaryContent'}
          >
            {subtitle}
          </CommonTypography>
        </View>
      </Pressable>
      {onFollow && (
        <Pressable
          role="button"
          {...pressedState(isFollowing)}
          onPress={onFollow}
          style={({ pressed }) => [styles.follow, pressed && styles.pressed]}
        >
          <CommonTypography
            variant="semiRegular"
            fontFamily="Medium"
            color={isFollowing ? 'secondaryContent' : 'primaryText'}
            textStyle={styles.centred}
          >
            {t(isFollowing ? 'postCard.following' : 'postCard.follow')}
            <LineBelow text={asYourselfText} />
          </CommonTypography>
        </Pressable>
      )}
      <Pressable
        role="button"
        aria-label={t('postCard.more')}
        onPress={onMenu}
        style={({ pressed }) => [styles.menu, pressed && styles.pressed]}
      >
        <Picture
          source={IC_3_DOT}
          fit="contain"
          tint={palette.primaryContent}
          style={{ width: OrientationRS(18), height: OrientationRS(18) }}
        />
      </Pressable>
    </View>
  )
}

/** Marks a post that its author has pinned to the top of their profile. */
export function PinnedBadge() {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  return (
    <View style={styles.pinned}>
      <Icon name="pin" size={14} color={palette.primary} />
      <CommonTypography variant="small" fontFamily="Medium" color="primaryText">
        {t('postCard.pinned')}
      </CommonTypography>
    </View>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', paddingLeft: 16, paddingRight: 4 },
  author: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: 44 },
  names: { flex: 1, gap: 2 },
  nameLine: { flexDirection: 'row', alignItems: 'center' },
  name: { flexShrink: 1, fontSize: 15 },
  follow: { justifyContent: 'center', minHeight: 44, paddingHorizontal: 8 },
  centred: { textAlign: 'center' },
  menu: { alignItems: 'center', justifyContent: 'center', width: 44, height: 44 },
  pressed: { opacity: 0.7 },
  pinned: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 16,
    paddingBottom: 6,
  },
})
