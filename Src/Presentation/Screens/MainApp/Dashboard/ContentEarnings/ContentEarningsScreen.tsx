import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import type { Id } from '@/Core/types'
import { List } from '@/Platform/lists/List'
import { Card } from '@/Presentation/Components/Cards/Card'
import { Notice } from '@/Presentation/Components/Cards/Notice'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { Loaded } from '@/Presentation/Loading/Loaded'
import { LoadNotice } from '@/Presentation/Loading/LoadNotice'
import { useRecord } from '@/Presentation/Loading/useRecord'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { useEarningsFormat } from '@/Presentation/Wallet/useEarningsFormat'
import { useRefetchOnWalletChange } from '@/Presentation/Wallet/useRefetchOnWalletChange'
import {
  clearEarningsCache,
  type EarningsConfig,
  type EarningsOverview,
  fetchEarningsConfig,
  fetchEarningsOverview,
  fetchPostEarnings,
  type PostEarning,
} from '@/Services/Wallet/earnings'
import { EarningRow } from './EarningRow'

interface Row {
  earning: PostEarning
  isOpen: boolean
}

const rowCache = new WeakMap<PostEarning, { open: Row; closed: Row }>()

/** Returns the same object until the row changes: a press re-renders one row, not the list. */
function getRow(earning: PostEarning, isOpen: boolean): Row {
  const cachedRows = rowCache.get(earning) ?? {
    open: { earning, isOpen: true },
    closed: { earning, isOpen: false },
  }
  rowCache.set(earning, cachedRows)
  return isOpen ? cachedRows.open : cachedRows.closed
}

/** What the signed-in person's posts have earned, and how that was calculated. */
export function ContentEarningsScreen() {
  const { t } = useTranslation()
  const { bottom } = useSafeAreaInsets()
  const posts = useRecord('post earnings', { load: () => fetchPostEarnings() })
  const overview = useRecord('earnings', { load: () => fetchEarningsOverview() })
  const rates = useRecord('earning rates', { load: () => fetchEarningsConfig() })
  const [openIds, setOpenIds] = useState<ReadonlySet<Id>>(new Set())

  useRefetchOnWalletChange(() => {
    fetchEarningsOverview.clear()
    void overview.invalidate()
  })
  const reload = async () => {
    clearEarningsCache()
    await Promise.all([posts.refresh(), overview.refresh(), rates.refresh()])
  }
  const toggleRow = (id: Id) =>
    setOpenIds((prev) => {
      const next = new Set(prev)
      if (!next.delete(id)) next.add(id)
      return next
    })

  const isInactive = overview.value?.enabled === false
  return (
    <ScreenFrame name="ContentEarningsScreen" background="cards" title={t('creator.details.title')}>
      <Loaded record={posts} onRetry={reload} texts={{ failed: t('creator.details.notLoaded') }}>
        {(value) => (
          <List
            testID="post-earnings"
            data={value.items.map((earning) => getRow(earning, openIds.has(earning.postId)))}
            keyOf={({ earning }) => String(earning.postId)}
            refreshing={posts.isRefreshing}
            onRefresh={reload}
            bottomSpace={bottom + 24}
            header={
              <View style={styles.head}>
                {isInactive && <InactiveNotice overview={overview.value} />}
                <Summary total={value.total} overview={overview.value} />
                {rates.value && <Rates rates={rates.value} />}
              </View>
            }
            empty={
              <LoadNotice
                icon="wallet-outline"
                title={t('creator.details.none')}
                message={t(
                  isInactive ? 'creator.details.noneInactive' : 'creator.details.noneActive',
                )}
              />
            }
            renderItem={({ earning, isOpen }) => (
              <EarningRow
                earning={earning}
                isOpen={isOpen}
                rates={rates.value}
                onPress={() => toggleRow(earning.postId)}
              />
            )}
          />
        )}
      </Loaded>
    </ScreenFrame>
  )
}

function InactiveNotice({ overview = {} }: { overview?: EarningsOverview }) {
  const { t } = useTranslation()
  const { formatFullNumber } = useEarningsFormat()
  const { eligible, minimumFollowers, followers } = overview
  return (
    <Notice tone="warning" icon="lock-closed" title={t('creator.details.inactive')}>
      {eligible
        ? t('creator.details.inactiveEligible')
        : t('creator.details.inactiveText', {
            minimum: formatFullNumber(minimumFollowers),
            followers: formatFullNumber(followers),
          })}
    </Notice>
  )
}

function Summary({ total: postCount, overview }: { total: number; overview?: EarningsOverview }) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const { formatMoney, formatFullNumber } = useEarningsFormat()
  return (
    <Card>
      <View style={styles.line}>
        <Icon name="cash-outline" size={22} color={palette.primary} />
        <CommonTypography fontFamily="Medium" textStyle={styles.grows}>
          {t('creator.details.earning', { number: formatFullNumber(postCount) })}
        </CommonTypography>
        {overview?.enabled !== false && (
          <CommonTypography fontFamily="Bold" color="primaryText">
            {formatMoney(overview?.totalEarning)}
          </CommonTypography>
        )}
      </View>
    </Card>
  )
}

function Rates({ rates }: { rates: EarningsConfig }) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const { formatRate, formatPercent, formatMultiplier } = useEarningsFormat()
  const { baseRatePer1kViews, likeRateBdt, commentRateBdt, watchTimeTiers = [] } = rates
  return (
    <Card title={t('creator.details.rates')}>
      <Rate
        label={t('creator.details.baseRate')}
        value={t('creator.details.baseRateText', { amount: formatRate(baseRatePer1kViews) })}
      />
      <Rate
        label={t('creator.details.likeBonus')}
        value={t('creator.details.likeBonusText', { amount: formatRate(likeRateBdt) })}
      />
      <Rate
        label={t('creator.details.commentBonus')}
        value={t('creator.details.commentBonusText', { amount: formatRate(commentRateBdt) })}
      />
      {watchTimeTiers.length > 0 && (
        <CommonTypography role="heading" variant="semiRegular" fontFamily="Bold">
          {t('creator.details.tiers')}
        </CommonTypography>
      )}
      {watchTimeTiers.map((tier) => (
        <View key={tier.maxPercent} style={styles.line}>
          <View style={styles.grows}>
            <View
              style={[
                styles.tier,
                {
                  width: `${Math.min(100, tier.maxPercent)}%`,
                  backgroundColor: `${palette.primary}1F`,
                },
              ]}
            >
              <CommonTypography variant="small" numberOfLines={1}>
                {t('creator.details.tier', { percent: formatPercent(tier.maxPercent) })}
              </CommonTypography>
            </View>
          </View>
          <CommonTypography variant="semiRegular" fontFamily="Bold" color="primaryText">
            {t('creator.details.multiplier', { multiplier: formatMultiplier(tier.multiplier) })}
          </CommonTypography>
        </View>
      ))}
    </Card>
  )
}

function Rate({ label, value }: { label: string; value: string }) {
  return (
    <View style={styles.line}>
      <CommonTypography variant="semiRegular" color="secondaryContent" textStyle={styles.grows}>
        {label}
      </CommonTypography>
      <CommonTypography variant="semiRegular" fontFamily="Bold">
        {value}
      </CommonTypography>
    </View>
  )
}

const styles = StyleSheet.create({
  head: { gap: 12, padding: 16 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  grows: { flex: 1 },
  tier: { minWidth: 76, paddingHorizontal: 10, paddingVertical: 5, borderRadius: 8 },
})
