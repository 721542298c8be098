import { StyleSheet, View } from 'react-native'
import { Picture } from '@/Platform/photos/Picture'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { SharedPost } from './sharedPost'

interface SharedPostPreviewProps {
  post: SharedPost
  /** Shown if the post has no text; by default the kind of the post. */
  emptyText?: string
  maxLines?: number
}

/** A small preview of the post that is going to be shared. */
export function SharedPostPreview({ post, emptyText, maxLines = 2 }: SharedPostPreviewProps) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const { author, images, postDetails, kind, isAdult } = post
  const [picture] = images
  const text = isAdult ? t('postCard.adultCaption') : postDetails
  return (
    <View style={[styles.preview, { backgroundColor: palette.base_400 }]}>
      {picture && !isAdult ? (
        <Picture source={picture} style={styles.picture} />
      ) : (
        <View style={[styles.picture, styles.tile, { backgroundColor: palette.base_100 }]}>
          <Icon
            name={
              isAdult
                ? 'eye-off-outline'
                : kind === 'backgroundPost'
                  ? 'color-palette-outline'
                  : 'document-text-outline'
            }
            color={palette.secondaryContent}
          />
        </View>
      )}
      <View style={styles.texts}>
        <CommonTypography variant="semiRegular" fontFamily="Bold" numberOfLines={1}>
          {author || t('sharing.user')}
        </CommonTypography>
        <CommonTypography
          variant="semiRegular"
          numberOfLines={maxLines}
          color="secondaryContent"
          textStyle={!text && styles.kind}
        >
          {text ||
            (emptyText ?? t(`sharing.${kind === 'feels' || kind === 'flick' ? kind : 'post'}`))}
        </CommonTypography>
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  preview: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    marginHorizontal: 20,
    marginBottom: 8,
    padding: 10,
    borderRadius: 14,
  },
  picture: { width: 60, height: 60, borderRadius: 8 },
  tile: { alignItems: 'center', justifyContent: 'center' },
  texts: { flex: 1, gap: 2 },
  kind: { fontStyle: 'italic' },
})
