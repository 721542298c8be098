import { StyleSheet, View } from 'react-native'
import { useToneColour } from '@/Presentation/Components/Cards/Badge'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { moneyText } from '@/Presentation/Translations/numbers'
import { translateServerText } from '@/Presentation/Translations/serverSentences'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { WalletTransaction } from '@/Services/Wallet/records'
import { useDayText } from './History'

const KINDS = ['TOPUP', 'AD_SPEND', 'CREATOR_EARNING', 'WITHDRAWAL', 'VERIFICATION'] as const

/** One payment into or out of the wallet. */
export function TransactionRow({ transaction }: { transaction: WalletTransaction }) {
  const [creditColour, debitColour] = [useToneColour('good'), useToneColour('bad')]
  const { t, language } = useTranslation()
  const dayText = useDayText()
  const { direction, type = '', description, amount } = transaction
  const isCredit = direction === 'CREDIT'
  const colour = isCredit ? creditColour : debitColour
  const knownKind = KINDS.find((name) => name === type)
  const kindText = knownKind ? t(`wallet.transactions.types.${knownKind}`) : type
  return (
    <View style={styles.row}>
      <View style={[styles.square, { backgroundColor: `${colour}1F` }]}>
        <Icon name={isCredit ? 'arrow-down' : 'arrow-up'} size={18} color={colour} />
      </View>
      <View style={styles.texts}>
        <CommonTypography variant="semiRegular" fontFamily="Medium" numberOfLines={2}>
          {description ? translateServerText(description, language) : kindText}
        </CommonTypography>
        <CommonTypography variant="small" color="secondaryContent">
          {[kindText, dayText(transaction)].filter(Boolean).join(' · ')}
        </CommonTypography>
      </View>
      <CommonTypography fontFamily="Bold" textStyle={{ color: colour }}>
        {amount === undefined
          ? t('wallet.unknown')
          : `${isCredit ? '+' : '-'}${moneyText(amount, '', language).trim()}`}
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
