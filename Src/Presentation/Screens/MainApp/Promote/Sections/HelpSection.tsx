import { StyleSheet, View } from 'react-native'
import { settings } from '@/Core/settings'
import { showAlert } from '@/Platform/dialogs/alert'
import { openExternalLink } from '@/Platform/otherApps/links'
import { Card } from '@/Presentation/Components/Cards/Card'
import { SettingsRow } from '@/Presentation/Components/Rows/SettingsRows'
import { useTranslation } from '@/Presentation/Translations/translator'

export function HelpSection() {
  const { t } = useTranslation()
  const sendFeedback = async () => {
    const { supportEmail, webMailUrl } = settings
    const subject = encodeURIComponent(t('promote.help.subject'))
    const query = `to=${encodeURIComponent(supportEmail)}&su=${subject}`
    const hasOpened =
      (await openExternalLink(`mailto:${supportEmail}?subject=${subject}`)) ||
      (await openExternalLink(`${webMailUrl}/mail/?view=cm&fs=1&${query}`))
    if (!hasOpened) void showAlert(t('promote.help.failedTitle'), t('promote.help.failed'))
  }
  return (
    <Card title={t('promote.help.title')}>
      <View style={styles.row}>
        <SettingsRow
          icon="mail-outline"
          title={t('promote.help.feedback')}
          text={t('promote.help.email', { address: settings.supportEmail })}
          onPress={sendFeedback}
        />
      </View>
    </Card>
  )
}

// Cancels the card's padding: the row has its own.
const styles = StyleSheet.create({ row: { marginHorizontal: -16 } })
