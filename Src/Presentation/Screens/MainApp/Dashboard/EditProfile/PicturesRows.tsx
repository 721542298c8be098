import type { ReactNode } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { resolveImageUrl } from '@/Core/Network'
import { Picture } from '@/Platform/photos/Picture'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { joinTexts } from '@/Presentation/Components/Texts/joinTexts'
import { Cover } from '@/Presentation/Profile/Covers/Cover'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'

interface PicturesRowsProps {
  isPage: boolean
  image?: string
  /** A video was chosen as the profile picture: shows an icon, as there is no preview yet. */
  isVideo: boolean
  cover?: string
  disabled: boolean
  onPicture(): void
  onCovers(): void
}

export function PicturesRows(props: PicturesRowsProps) {
  const { isPage, image, isVideo, cover, disabled, onPicture, onCovers } = props
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const background = { backgroundColor: palette.base_400 }
  return (
    <View>
      <Row
        title={t('editProfile.picture')}
        hint={t('editProfile.pictureHint')}
        disabled={disabled}
        onPress={onPicture}
      >
        {image && !isVideo ? (
          <Picture source={resolveImageUrl(image)} style={[styles.avatar, background]} />
        ) : (
          <View style={[styles.avatar, styles.centred, background]}>
            <Icon name={isVideo ? 'play-circle' : 'add'} size={28} color={palette.primary} />
          </View>
        )}
      </Row>
      <Row
        title={t('editProfile.covers')}
        hint={t(isPage ? 'editProfile.pageCoversHint' : 'editProfile.coversHint')}
        disabled={disabled}
        onPress={onCovers}
      >
        {cover ? (
          <Cover entry={cover} isSmall style={[styles.cover, background]} />
        ) : (
          <View style={[styles.cover, styles.centred, background]}>
            <Icon name="add" size={22} color={palette.primary} />
          </View>
        )}
      </Row>
    </View>
  )
}

interface RowProps {
  title: string
  hint: string
  disabled: boolean
  onPress(): void
  children: ReactNode
}

function Row({ title, hint, disabled, onPress, children }: RowProps) {
  const palette = useDravikTheme()
  return (
    <Pressable
      role="button"
      accessibilityLabel={joinTexts(title, hint)}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [styles.row, (pressed || disabled) && styles.pressed]}
    >
      <View style={styles.preview}>{children}</View>
      <View style={styles.texts}>
        <CommonTypography fontFamily="Medium">{title}</CommonTypography>
        <CommonTypography variant="semiRegular" color="secondaryContent">
          {hint}
        </CommonTypography>
      </View>
      <Icon name="chevron-forward" size={18} color={palette.secondaryContent} />
    </Pressable>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 14, minHeight: 76 },
  pressed: { opacity: 0.6 },
  preview: { width: 84, alignItems: 'center' },
  avatar: { width: 60, height: 60, borderRadius: 16 },
  cover: { width: 84, height: 47, borderRadius: 10, overflow: 'hidden' },
  centred: { alignItems: 'center', justifyContent: 'center' },
  texts: { flex: 1, gap: 2 },
})
