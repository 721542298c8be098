import { StyleSheet, View } from 'react-native'
import { Toggle } from '@/Presentation/Components/Buttons/Toggle'
import { Card, SecondaryText } from '@/Presentation/Components/Cards/Card'
import { Notice } from '@/Presentation/Components/Cards/Notice'
import { useSubmit } from '@/Presentation/Components/Form/useSubmit'
import { groupDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { notifyWalletChange } from '@/Presentation/Wallet/useRefetchOnWalletChange'
import { fetchMonetization, setWalletMonetization } from '@/Services/Wallet/wallet'
import type { Wallet } from './useWallet'

const DEFAULT_SHARE = 50

/** Whether posts earn money, and the switch for it. */
export function MonetizationCard({ overview, isPage }: Wallet) {
  const { t, language } = useTranslation()
  const status = overview.value?.monetization
  const isOn = status?.enabled === true
  const submit = useSubmit({
    async send() {
      await setWalletMonetization(!isOn)
      return true
    },
    findResult: async () => (await fetchMonetization())?.enabled === !isOn || undefined,
    onSuccess: () => notifyWalletChange('settings'),
    failureTitle: t('wallet.monetization.failure'),
  })
  const formatCount = (count?: number) =>
    count === undefined ? t('wallet.unknown') : groupDigits(count, language)
  const followers = formatCount(status?.followers)

  const statusText = !status
    ? t('wallet.monetization.unknown')
    : status.isRestricted
      ? t('wallet.monetization.restricted')
      : status.eligible
        ? t('wallet.monetization.eligible', { followers })
        : t('wallet.monetization.needs', {
            followers,
            minimum: formatCount(status.minimumFollowers),
          })
  const reason = status?.restrictionReason
  return (
    <Card
      title={t('wallet.monetization.title')}
      end={
        <Toggle
          label={t('wallet.monetization.title')}
          value={isOn}
          // Disabled for a page: the switch would change the person's own setting.
          disabled={isPage || submit.busy || !status?.eligible || status.isRestricted === true}
          onValueChange={submit.press}
        />
      }
    >
      <SecondaryText>{statusText}</SecondaryText>
      {status?.isWarning && (
        <Notice tone="warning">
          {t('wallet.monetization.warning', {
            reason: status.warningMessage ?? reason ?? t('wallet.monetization.warningReason'),
          })}
        </Notice>
      )}
      {status?.isRestricted && (
        <Notice tone="bad">
          {[t('wallet.monetization.restriction'), status.restrictedMessage ?? reason]
            .filter(Boolean)
            .join(' ')}
        </Notice>
      )}
      <View style={styles.lines}>
        <SecondaryText>
          {t('wallet.monetization.share', {
            percent: formatCount(status?.revenueSharePercent || DEFAULT_SHARE),
          })}
        </SecondaryText>
        {isPage && <SecondaryText>{t('wallet.monetization.ofPerson')}</SecondaryText>}
      </View>
    </Card>
  )
}

const styles = StyleSheet.create({ lines: { gap: 6 } })
