import { use } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { resolveImageUrl } from '@/Core/Network'
import { Picture } from '@/Platform/photos/Picture'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { PersistedPostPayload } from '@/Services/Messages/records'
import { FromStranger } from './PictureContents'

interface MessagePostBubbleProps {
  post: PersistedPostPayload
  isOutgoing: boolean
  onOpen(postId: string): void
  onHold(): void
}

/** A post that was sent into the chat. */
export function MessagePostBubble({ post, isOutgoing, onOpen, onHold }: MessagePostBubbleProps) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const { postId, imageUrl, postDetails, authorName } = post
  const isFromStranger = use(FromStranger)
  const textStyle = { color: isOutgoing ? palette.on_primary : palette.primaryContent }
  const cardStyle = isOutgoing
    ? { backgroundColor: 'rgba(255, 255, 255, 0.16)' }
    : { backgroundColor: palette.base_100 }
  return (
    <Pressable
      role="button"
      onPress={() => onOpen(postId)}
      onLongPress={onHold}
      delayLongPress={350}
      style={({ pressed }) => [styles.card, cardStyle, pressed && styles.pressed]}
    >
      {imageUrl && !isFromStranger ? (
        <Picture source={resolveImageUrl(imageUrl)} style={styles.picture} />
      ) : (
        <View style={styles.empty}>
          <CommonTypography variant="semiRegular" fontFamily="Bold" textStyle={textStyle}>
            {t('messages.postPreview')}
          </CommonTypography>
        </View>
      )}
      <View style={styles.texts}>
        <CommonTypography variant="small" fontFamily="Bold" textStyle={[textStyle, styles.faint]}>
          {authorName
            ? t('messages.sharedBy', { name: authorName })
            : t('messages.sharedPostTitle')}
        </CommonTypography>
        <CommonTypography
          variant="semiRegular"
          fontFamily="Medium"
          numberOfLines={3}
          textStyle={textStyle}
        >
          {postDetails ?? t('messages.tapToOpen')}
        </CommonTypography>
        <CommonTypography variant="small" textStyle={[textStyle, styles.faint]}>
          {t('messages.openPost')}
        </CommonTypography>
      </View>
    </Pressable>
  )
}

const styles = StyleSheet.create({
  card: { width: 240, overflow: 'hidden', borderRadius: 15 },
  picture: { width: '100%', height: 150 },
  empty: {
    alignItems: 'center',
    justifyContent: 'center',
    height: 110,
    backgroundColor: 'rgba(127, 127, 127, 0.14)',
  },
  texts: { gap: 4, paddingHorizontal: 12, paddingVertical: 10 },
  faint: { opacity: 0.8 },
  pressed: { opacity: 0.9 },
})
