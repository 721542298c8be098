import { useRef } from 'react'
import { Pressable, StyleSheet } from 'react-native'
import { copyText } from '@/Platform/otherApps/sharing'
import { LinkableText } from '@/Presentation/DeepLinks/LinkableText'
import { useTranslation } from '@/Presentation/Translations/translator'

interface PostCaptionProps {
  text: string
  isInitiallyExpanded?: boolean
  onPress?(): void
}

/** The text of a post. A long press copies it. */
export function PostCaption({ text, isInitiallyExpanded, onPress }: PostCaptionProps) {
  const { t } = useTranslation()
  const isLongPress = useRef(false)
  const copyCaption = async () => {
    isLongPress.current = true
    const caption = text.trim()
    if (!caption) return
    await copyText(caption, {
      title: t('createPost.toasts.captionCopiedTitle'),
      message: t('createPost.toasts.captionCopiedMessage'),
    })
  }
  const resetLongPress = () => {
    isLongPress.current = false
  }
  return (
    <Pressable
      accessible={false}
      tabIndex={-1}
      onPressIn={resetLongPress}
      onPress={onPress}
      onLongPress={copyCaption}
      style={styles.caption}
    >
      <LinkableText
        expandable
        isInitiallyExpanded={isInitiallyExpanded}
        text={text}
        onLinkPressIn={resetLongPress}
        onLinkLongPress={copyCaption}
        isLongPress={() => isLongPress.current}
        textStyle={styles.text}
      />
    </Pressable>
  )
}

const styles = StyleSheet.create({
  caption: { paddingTop: 8, paddingHorizontal: 16 },
  text: { fontSize: 15, lineHeight: 23 },
})
