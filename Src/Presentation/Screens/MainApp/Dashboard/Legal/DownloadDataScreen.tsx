import { ScrollView, StyleSheet, View } from 'react-native'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useHideTabBarOnFocus } from '@/Presentation/Hooks/useHideTabBarOnFocus'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'

/** Lets people request a copy of their data from the support team. There is no automatic export. */
export function DownloadDataScreen() {
  useHideTabBarOnFocus()
  const { t } = useTranslation()
  const palette = useDravikTheme()
  const navigation = useAppNavigation()
  const title = t('settingsScreen.privacy.downloadMyData')
  return (
    <ScreenFrame name="DownloadDataScreen" title={title} background="cards">
      <ScrollView contentContainerStyle={styles.page}>
        <View style={[styles.card, { backgroundColor: surfaceColour(palette) }]}>
          <View style={[styles.mark, { backgroundColor: `${palette.primary}1F` }]}>
            <Icon name="download-outline" size={36} color={palette.primary} />
          </View>
          <CommonTypography variant="subHeading3" fontFamily="Bold" textStyle={styles.centred}>
            {title}
          </CommonTypography>
          <CommonTypography color="secondaryContent" textStyle={styles.text}>
            {t('legal.data.text')}
          </CommonTypography>
          <CommonButton
            label={t('legal.data.ask')}
            onPress={() =>
              navigation.navigate('SupportScreen', {
                // Opens the form for a new ticket, with this topic and text filled in.
                openCreate: true,
                autoTag: 'OTHER',
                autoDescription: t('legal.data.request'),
              })
            }
          />
        </View>
      </ScrollView>
    </ScreenFrame>
  )
}

const styles = StyleSheet.create({
  page: { flexGrow: 1, justifyContent: 'center', padding: 16 },
  card: { alignItems: 'stretch', gap: 16, borderRadius: 20, padding: 24 },
  mark: {
    alignSelf: 'center',
    alignItems: 'center',
    justifyContent: 'center',
    width: 80,
    height: 80,
    borderRadius: 40,
  },
  centred: { textAlign: 'center' },
  text: { textAlign: 'center', lineHeight: 24 },
})
