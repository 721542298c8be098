import { Pressable, StyleSheet } from 'react-native'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { FeedItem } from '@/Services/Posts/records'
import { CommonTypography } from '../CommonTypography'
import { Icon } from '../Icon'
import { hasBody } from './postRules'

const WIDEST = 16 / 9
const TALLEST = 0.8

/** Keeps the place of what only adults may see until the viewer asks for it. */
export function AdultGate({ post, onReveal }: { post: FeedItem; onReveal(): void }) {
  const { t } = useTranslation('homeScreen')
  const { aspectRatio } = post.feelsData?.thumbnailMeta ?? post.primaryMediaMeta ?? {}
  const place = hasBody(post)
    ? { aspectRatio: Math.min(WIDEST, Math.max(TALLEST, aspectRatio || WIDEST)) }
    : styles.textOnly
  return (
    <Pressable role="button" onPress={onReveal} style={[styles.gate, place]}>
      <Icon name="eye-off-outline" size={48} color="white" />
      <CommonTypography fontFamily="Bold" textStyle={styles.text}>
        {t('postCard.adultTitle')}
      </CommonTypography>
      <CommonTypography variant="semiRegular" textStyle={styles.text}>
        {t('postCard.adultReveal')}
      </CommonTypography>
    </Pressable>
  )
}

const styles = StyleSheet.create({
  gate: {
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    marginTop: 10,
    marginHorizontal: 16,
    borderRadius: 8,
    backgroundColor: 'rgba(0, 0, 0, 0.85)',
  },
  textOnly: { paddingVertical: 20 },
  text: { color: 'white' },
})
