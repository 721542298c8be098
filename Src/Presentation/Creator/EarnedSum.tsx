import { StyleSheet, View } from 'react-native'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useEarningsFormat } from '@/Presentation/Wallet/useEarningsFormat'
import type { PostEarning } from '@/Services/Wallet/earnings'

/** What a post has earned in total and, if anything, in the latest earnings cycle. */
export function EarnedSum({ earning }: { earning: PostEarning }) {
  const { formatMoney } = useEarningsFormat()
  const { totalEarning, lastCycleDelta = 0 } = earning
  return (
    <View style={styles.sum}>
      <CommonTypography fontFamily="Bold">{formatMoney(totalEarning)}</CommonTypography>
      {lastCycleDelta > 0 && (
        <CommonTypography variant="small" color="secondaryContent">
          {`+${formatMoney(lastCycleDelta)}`}
        </CommonTypography>
      )}
    </View>
  )
}

const styles = StyleSheet.create({ sum: { alignItems: 'flex-end' } })
