import type { ReactNode } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { useAppNavigation, type WithActor } from '@/Core/Navigation/routes'
import { Picture } from '@/Platform/photos/Picture'
import type { PackagedPicture } from '@/Platform/photos/Picture.types'
import { pressedState } from '@/Platform/touch/pressedState'
import {
  IC_3_DOT,
  IC_FEELS_COMMENT,
  IC_FEELS_FOLLOW,
  IC_FEELS_FOLLOWING,
  IC_FEELS_LOVE,
  IC_FEELS_LOVE_FILL,
  IC_FEELS_SHARE,
} from '@/Presentation/Assets/images'
import { FeedAvatar } from '@/Presentation/Components/Pictures/FeedAvatar'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { joinTexts } from '@/Presentation/Components/Texts/joinTexts'
import { type Engagement, parseCount } from '@/Presentation/Post/Engagement/engagement'
import { openAuthor } from '@/Presentation/Post/Engagement/openAuthor'
import { useAsYourselfText } from '@/Presentation/Relations/useAsYourselfText'
import { compactCount } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { FeelEntry } from '@/Services/Dodar/videoPosts'
import { isPausedSound } from '@/Services/Music/mapMusic'
import { usePager } from '../pagerStore'
import { openSound, soundCover } from './openSound'

interface ActionRailProps extends WithActor {
  post: FeelEntry
  engagement: Engagement
  onFollow?(): void
  onLove(): void
}

/** The column of buttons on a video: author, like, comments, share, sound, menu. */
export function ActionRail({ post, actsAs, engagement, onFollow, onLove }: ActionRailProps) {
  const { t, language } = useTranslation()
  const navigation = useAppNavigation()
  const { openSheet } = usePager()
  const asYourself = useAsYourselfText()
  const { name, image } = post.userDetails
  const { music } = post
  const cover = soundCover(post)
  const comments = parseCount(post.commentCount)
  const postId = String(post.id)

  return (
    <View style={styles.rail}>
      <View style={styles.author}>
        <Pressable
          role="link"
          aria-label={t('postCard.profileOf', { name })}
          onPress={() => openAuthor(navigation, post.userDetails)}
          style={({ pressed }) => pressed && styles.pressed}
        >
          <View style={styles.ring}>
            <FeedAvatar
              image={image}
              name={name}
              size={44}
              backgroundColor="#3A3A3C"
              textColor="white"
            />
          </View>
        </Pressable>
        {onFollow && (
          <Pressable
            role="button"
            aria-label={joinTexts(
              t(engagement.following ? 'dodar.unfollowName' : 'dodar.followName', { name }),
              asYourself,
            )}
            aria-selected={engagement.following}
            hitSlop={{ top: 4, bottom: 10, left: 10, right: 10 }}
            onPress={onFollow}
            style={styles.follow}
          >
            <Picture
              source={engagement.following ? IC_FEELS_FOLLOWING : IC_FEELS_FOLLOW}
              fit="contain"
              style={styles.badge}
            />
          </Pressable>
        )}
      </View>
      <Action
        icon={engagement.liked ? IC_FEELS_LOVE_FILL : IC_FEELS_LOVE}
        label={t('dodar.love')}
        text={engagement.likeCount ? compactCount(engagement.likeCount, language) : t('dodar.love')}
        isOn={engagement.liked}
        onPress={onLove}
      />
      <Action
        icon={IC_FEELS_COMMENT}
        label={t('dodar.comments')}
        text={compactCount(comments, language)}
        onPress={() => navigation.navigate('CommentsScreen', { postId, source: 'feels', actsAs })}
      />
      <Action
        icon={IC_FEELS_SHARE}
        label={t('postCard.share')}
        text={t('postCard.share')}
        onPress={() => openSheet('share', post)}
      />
      {(music?.id ?? music?.musicKey) !== undefined && (
        <Pressable
          role="button"
          aria-label={t('dodar.sound')}
          hitSlop={6}
          onPress={() => openSound(navigation, post)}
          style={({ pressed }) => [
            styles.sound,
            isPausedSound(music) && styles.pausedSound,
            pressed && styles.pressed,
          ]}
        >
          {cover ? (
            <Picture source={cover} style={styles.cover} />
          ) : (
            <Icon
              name={isPausedSound(music) ? 'musical-notes-outline' : 'musical-notes'}
              size={18}
              color={isPausedSound(music) ? '#FFB4B4' : 'white'}
            />
          )}
        </Pressable>
      )}
      <Action label={t('postCard.more')} onPress={() => openSheet('menu', post)}>
        <Picture source={IC_3_DOT} tint="white" fit="contain" style={styles.dots} />
      </Action>
    </View>
  )
}

interface ActionProps {
  icon?: PackagedPicture
  children?: ReactNode
  label: string
  text?: string
  isOn?: boolean
  onPress(): void
}

function Action({ icon, children, label, text, isOn, onPress }: ActionProps) {
  return (
    <Pressable
      role="button"
      aria-label={text && text !== label ? `${label}, ${text}` : label}
      {...pressedState(isOn)}
      onPress={onPress}
      style={({ pressed }) => [styles.action, pressed && styles.pressed]}
    >
      {icon ? <Picture source={icon} fit="contain" style={styles.icon} /> : children}
      {text && (
        <CommonTypography variant="small" fontFamily="Medium" textStyle={styles.text}>
          {text}
        </CommonTypography>
      )}
    </Pressable>
  )
}

const styles = StyleSheet.create({
  rail: { alignItems: 'center', gap: 12, width: 64, marginRight: 6, paddingBottom: 8 },
  author: { marginBottom: 10 },
  ring: { borderWidth: 2, borderColor: 'white', borderRadius: 24 },
  follow: { position: 'absolute', bottom: -12, alignSelf: 'center' },
  badge: { width: 24, height: 24 },
  action: { alignItems: 'center', justifyContent: 'center', gap: 2, minWidth: 48, minHeight: 44 },
  icon: { width: 38, height: 38 },
  dots: { width: 24, height: 24 },
  text: {
    color: 'white',
    textShadowColor: 'rgba(0,0,0,0.6)',
    textShadowRadius: 4,
    textShadowOffset: { width: 0, height: 1 },
  },
  sound: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 38,
    height: 38,
    borderWidth: 2,
    borderColor: 'white',
    borderRadius: 19,
    overflow: 'hidden',
    backgroundColor: 'rgba(0,0,0,0.4)',
  },
  pausedSound: { borderColor: '#FFB4B4' },
  cover: { width: 34, height: 34 },
  pressed: { opacity: 0.6 },
})
