import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'

/** Windows lower than this hide the note about payment: the payment review says the same. */
const MIN_HEIGHT_FOR_NOTE = 720

interface FooterProps {
  /** The campaign is running already and will be changed. */
  isUpdate: boolean
  /** The name of the page that pays; `undefined`: the person pays. */
  payerName?: string
  onSave(): void
  onLaunch(): void
}

export function Footer({ isUpdate, payerName, onSave, onLaunch }: FooterProps) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const { bottom } = useSafeAreaInsets()
  const { RHeight } = useResponsiveSize()
  const colours = { backgroundColor: surfaceColour(palette), borderColor: palette.base_300 }
  return (
    <View style={[styles.bar, colours, { paddingBottom: bottom + 10 }]}>
      <View style={styles.buttons}>
        <CommonButton
          variant="outline"
          label={t('promote.save')}
          onPress={onSave}
          buttonStyle={styles.save}
        />
        <CommonButton
          label={t(isUpdate ? 'promote.update' : 'promote.launch')}
          onPress={onLaunch}
          buttonStyle={styles.launch}
        />
      </View>
      {RHeight >= MIN_HEIGHT_FOR_NOTE && (
        <CommonTypography variant="small" color="secondaryContent" textStyle={styles.text}>
          {payerName ? t('promote.footerOfPage', { name: payerName }) : t('promote.footer')}
        </CommonTypography>
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  bar: { gap: 8, paddingHorizontal: 16, paddingTop: 10, borderTopWidth: 1 },
  buttons: { flexDirection: 'row', gap: 12 },
  save: { flex: 1, paddingHorizontal: 8 },
  launch: { flex: 1.4, paddingHorizontal: 8 },
  text: { textAlign: 'center', lineHeight: 16 },
})
