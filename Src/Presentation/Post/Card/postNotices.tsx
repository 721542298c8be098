import { StyleSheet, View } from 'react-native'
import { SmallButton } from '@/Presentation/Components/Buttons/SmallButton'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { translateServerText } from '@/Presentation/Translations/serverSentences'
import { useTranslation } from '@/Presentation/Translations/translator'

/** Shown in place of a post that the moderators removed. */
export function RemovedPost({ reason }: { reason?: string }) {
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  return (
    <View role="article" style={[styles.card, { backgroundColor: surfaceColour(palette) }]}>
      <View style={[styles.panel, styles.removed, { backgroundColor: palette.base_300 }]}>
        <Icon name="information-circle" size={24} color={palette.primary} />
        <View style={styles.texts}>
          <CommonTypography variant="semiRegular" fontFamily="Bold">
            {t('postCard.removedTitle')}
          </CommonTypography>
          <CommonTypography variant="semiRegular" textStyle={styles.faint}>
            {reason ? translateServerText(reason, language) : t('postCard.removedReason')}
          </CommonTypography>
        </View>
      </View>
    </View>
  )
}

/** Shown in place of a post that the viewer has just hidden. */
export function HiddenPost({ onUndo }: { onUndo(): void }) {
  const palette = useDravikTheme()
  const { OrientationRS } = useResponsiveSize()
  const { t } = useTranslation()
  return (
    <View role="article" style={[styles.card, { backgroundColor: surfaceColour(palette) }]}>
      <View
        style={[
          styles.panel,
          styles.hidden,
          { minHeight: OrientationRS(220), backgroundColor: palette.base_300 },
        ]}
      >
        <Icon name="eye-off-outline" size={32} />
        <CommonTypography fontFamily="Bold">{t('postCard.hiddenTitle')}</CommonTypography>
        <CommonTypography variant="semiRegular" textStyle={styles.faint}>
          {t('postCard.hiddenMessage')}
        </CommonTypography>
        <SmallButton label={t('postCard.undo')} isMain isOutline onPress={onUndo} />
      </View>
    </View>
  )
}

/** Shown in a post that consists only of a shared one which is no longer available. */
export function UnavailableShare() {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  return (
    <View style={styles.gone}>
      <Icon name="repeat" size={16} color={palette.secondaryContent} />
      <CommonTypography variant="semiRegular" color="secondaryContent" textStyle={styles.goneText}>
        {t('postCard.sharedGone')}
      </CommonTypography>
    </View>
  )
}

const styles = StyleSheet.create({
  card: { paddingHorizontal: 16, paddingVertical: 12 },
  panel: { borderRadius: 16 },
  removed: { flexDirection: 'row', gap: 12, padding: 16 },
  texts: { flex: 1, gap: 4 },
  faint: { opacity: 0.7 },
  gone: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingTop: 8,
    paddingHorizontal: 16,
  },
  goneText: { flex: 1 },
  hidden: { alignItems: 'center', justifyContent: 'center', gap: 8, padding: 24 },
})
