import { Pressable, StyleSheet, View } from 'react-native'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { FeedAvatar } from '@/Presentation/Components/Pictures/FeedAvatar'
import type { IconName } from '@/Presentation/Components/Pictures/Icon'
import { VerifiedBadge } from '@/Presentation/Components/Pictures/VerifiedBadge'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { joinTexts } from '@/Presentation/Components/Texts/joinTexts'
import { timeAgo } from '@/Presentation/Translations/ages'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { StoryAuthor } from '@/Services/Stories/story'

interface StoryHeadProps {
  author: StoryAuthor
  createdAt: string
  isPaused: boolean
  isMuted: boolean
  onOpenAuthor(): void
  onToggleMute(): void
  onTogglePause(): void
  onClose(): void
  /** Only for stories that the person may delete. */
  onDelete?(): void
}

/** The author of a story, with the buttons to delete, mute, pause and close it. */
export function StoryHead(props: StoryHeadProps) {
  const {
    author,
    createdAt,
    isPaused,
    isMuted,
    onOpenAuthor,
    onToggleMute,
    onTogglePause,
    onClose,
  } = props
  const { t, language } = useTranslation()
  const time = timeAgo(createdAt, t, language)
  return (
    <View style={styles.row}>
      <Pressable
        role="button"
        accessibilityLabel={joinTexts(author.name, time)}
        onPress={onOpenAuthor}
        style={({ pressed }) => [styles.author, pressed && styles.pressed]}
      >
        <FeedAvatar
          image={author.image}
          name={author.name}
          size={40}
          backgroundColor="#FFFFFF40"
          textColor="white"
        />
        <View style={styles.texts}>
          <View style={styles.name}>
            <CommonTypography
              variant="semiRegular"
              fontFamily="Bold"
              numberOfLines={1}
              textStyle={styles.white}
            >
              {author.name}
            </CommonTypography>
            {author.isVerified && <VerifiedBadge />}
          </View>
          {!!time && (
            <CommonTypography variant="small" textStyle={styles.time}>
              {time}
            </CommonTypography>
          )}
        </View>
      </Pressable>
      {props.onDelete && (
        <HeadButton icon="trash-outline" label={t('stories.remove')} onPress={props.onDelete} />
      )}
      <HeadButton
        icon={isMuted ? 'volume-mute' : 'volume-high'}
        label={t(isMuted ? 'stories.unmute' : 'stories.mute')}
        onPress={onToggleMute}
      />
      <HeadButton
        icon={isPaused ? 'play' : 'pause'}
        label={t(isPaused ? 'stories.play' : 'stories.pause')}
        onPress={onTogglePause}
      />
      <HeadButton icon="close" label={t('stories.close')} onPress={onClose} />
    </View>
  )
}

const HeadButton = (props: { icon: IconName; label: string; onPress(): void }) => (
  <RoundButton {...props} size={40} color="on_primary" />
)

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  author: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: 48 },
  texts: { flex: 1 },
  name: { flexDirection: 'row', alignItems: 'center' },
  white: { flexShrink: 1, color: 'white' },
  time: { color: 'rgba(255, 255, 255, 0.8)' },
  pressed: { opacity: 0.6 },
})
