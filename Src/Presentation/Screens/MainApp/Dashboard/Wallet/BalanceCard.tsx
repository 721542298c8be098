import { StyleSheet, View } from 'react-native'
import { Card, SecondaryText } from '@/Presentation/Components/Cards/Card'
import { Figure, Figures } from '@/Presentation/Components/Cards/Figures'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useTextScale } from '@/Presentation/Theme/sizes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { useMoneyFormat } from '@/Presentation/Wallet/useMoneyFormat'
import type { Wallet } from './useWallet'

/** Adds two amounts; `undefined` if one is unknown, since the total would be wrong. */
const addAmounts = (a?: number, b?: number) =>
  a === undefined || b === undefined ? undefined : (Math.round(a * 100) + Math.round(b * 100)) / 100

/** The balance of a page's wallet, or of a person's wallet and earnings together. */
export function BalanceCard({ overview, earnings, isPage }: Wallet) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const formatMoney = useMoneyFormat()
  const textScale = useTextScale()
  const {
    available: walletBalance,
    lifetimeRecharged,
    lifetimeSpent,
    lifetimeEarned,
  } = overview.value?.balance ?? {}
  const earningsBalance = earnings.value?.balance?.available
  const balanceParts = {
    recharged: formatMoney(walletBalance),
    earned: formatMoney(earningsBalance),
  }
  return (
    <Card>
      <View style={styles.head}>
        <View style={[styles.square, { backgroundColor: `${palette.primary}1A` }]}>
          <Icon name="wallet-outline" size={22} color={palette.primary} />
        </View>
        <View style={styles.texts}>
          <SecondaryText>{t(isPage ? 'wallet.pageTotal' : 'wallet.total')}</SecondaryText>
          <CommonTypography
            testID="balance"
            variant="heading1"
            fontFamily="Bold"
            numberOfLines={1}
            adjustsFontSizeToFit
          >
            {formatMoney(isPage ? walletBalance : addAmounts(walletBalance, earningsBalance))}
          </CommonTypography>
        </View>
      </View>
      {/* Reserves two lines, so that nothing moves when the amounts are loaded. */}
      <View style={{ minHeight: 40 * textScale }}>
        <SecondaryText>
          {isPage ? t('wallet.pageUse') : t('wallet.parts', balanceParts)}
        </SecondaryText>
      </View>
      <Figures>
        <Figure label={t('wallet.recharged')} value={formatMoney(lifetimeRecharged)} />
        <Figure label={t('wallet.spent')} value={formatMoney(lifetimeSpent)} />
        <Figure label={t('wallet.earned')} value={formatMoney(lifetimeEarned)} />
      </Figures>
    </Card>
  )
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: 14 },
  square: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 48,
    height: 48,
    borderRadius: 14,
  },
  texts: { flex: 1 },
})
