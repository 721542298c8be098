import { StyleSheet, View } from 'react-native'
import { useToneColour } from '@/Presentation/Components/Cards/Badge'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { moneyText } from '@/Presentation/Translations/numbers'
import { serverSentence } from '@/Presentation/Translations/serverSentences'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { WalletTransaction } from '@/Services/Wallet/records'
import { useDays } from './History'

const KINDS = ['TOPUP', 'AD_SPEND', 'CREATOR_EARNING', 'WITHDRAWAL', 'VERIFICATION'] as const

/** One payment into or out of the wallet. */
export function TransactionRow({ transaction }: { transaction: WalletTransaction }) {
  const [good, bad] = [useToneColour('good'), useToneColour('bad')]
  const { t, language } = useTranslation()
  const dayOf = useDays()
  const { direction, type = '', description, amount } = transaction
  const isIn = direction === 'CREDIT'
  const colour = isIn ? good : bad
  const known = KINDS.find((one) => one === type)
  const kind = known ? t(`wallet.transactions.types.${known}`) : type
  return (
    <View style={styles.row}>
      <View style={[styles.square, { backgroundColor: `${colour}1F` }]}>
        <Icon name={isIn ? 'arrow-down' : 'arrow-up'} size={18} color={colour} />
      </View>
      <View style={styles.texts}>
        <CommonTypography variant="semiRegular" fontFamily="Medium" numberOfLines={2}>
          {description ? serverSentence(description, language) : kind}
        </CommonTypography>
        <CommonTypography variant="small" color="secondaryContent">
          {[kind, dayOf(transaction)].filter(Boolean).join(' · ')}
        </CommonTypography>
      </View>
      <CommonTypography fontFamily="Bold" textStyle={{ color: colour }}>
        {amount === undefined
          ? t('wallet.unknown')
          : `${isIn ? '+' : '-'}${moneyText(amount, '', language).trim()}`}
      </CommonTypography>
    </View>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 48 },
  square: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 36,
    height: 36,
    borderRadius: 10,
  },
  texts: { flex: 1, gap: 2 },
})
