import { StyleSheet, View } from 'react-native'
import { Toggle } from '@/Presentation/Components/Buttons/Toggle'
import { Card, SecondaryText } from '@/Presentation/Components/Cards/Card'
import { Notice } from '@/Presentation/Components/Cards/Notice'
import { useSubmit } from '@/Presentation/Components/Form/useSubmit'
import { groupedNumber } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { fetchMonetization, setWalletMonetization } from '@/Services/Wallet/wallet'
import type { Wallet } from './useWallet'

const USUAL_SHARE = 50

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
    findOut: async () => (await fetchMonetization())?.enabled === !isOn || undefined,
    done: overview.refresh,
    failure: t('wallet.monetization.failure'),
  })
  const number = (count?: number) =>
    count === undefined ? t('wallet.unknown') : groupedNumber(count, language)
  const followers = number(status?.followers)

  const standing = !status
    ? t('wallet.monetization.unknown')
    : status.isRestricted
      ? t('wallet.monetization.restricted')
      : status.eligible
        ? t('wallet.monetization.eligible', { followers })
        : t('wallet.monetization.needs', { followers, minimum: number(status.minimumFollowers) })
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
      <SecondaryText>{standing}</SecondaryText>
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
            percent: number(status?.revenueSharePercent || USUAL_SHARE),
          })}
        </SecondaryText>
        {isPage && <SecondaryText>{t('wallet.monetization.ofPerson')}</SecondaryText>}
      </View>
    </Card>
  )
}

const styles = StyleSheet.create({ lines: { gap: 6 } })
