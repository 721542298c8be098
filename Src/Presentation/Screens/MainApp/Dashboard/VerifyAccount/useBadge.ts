import { useState } from 'react'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import type { VerificationPlan } from '@/Core/types'
import { useRecord } from '@/Presentation/Loading/useRecord'
import { translateServerText } from '@/Presentation/Translations/serverSentences'
import { useTranslation } from '@/Presentation/Translations/translator'
import { useRefetchOnWalletChange } from '@/Presentation/Wallet/useRefetchOnWalletChange'
import { fetchVerificationConfig } from '@/Services/Users/verification'
import { planPrice, walletPrice } from '@/Services/Wallet/badge'
import { loadBadgeWithPayment } from '@/Services/Wallet/badgePayment'
import { fetchPendingTotal } from '@/Services/Wallet/recharges'
import { fetchWalletOverview, nullIfForbidden } from '@/Services/Wallet/wallet'

/** The badge of the active profile, its prices, and the wallet balance to pay it with. */
export function useBadge() {
  const { page, pageId, key } = useActor()
  const owner = `${page ? 'page' : 'person'} ${key}`

  const badge = useRecord(`badge ${owner}`, { load: () => loadBadgeWithPayment(page) })
  const prices = useRecord('badge prices', { load: fetchVerificationConfig })
  const balance = useRecord(`balance ${owner}`, {
    async load() {
      const [wallet, pendingMoney] = await Promise.all([
        nullIfForbidden(fetchWalletOverview({ limit: 1, pageId })),
        // Pages cannot recharge. Errors are ignored: the balance alone can still pay for the badge.
        page ? 0 : fetchPendingTotal().catch(() => 0),
      ])
      const available = wallet?.balance.available
      return available === undefined ? null : { available, pendingMoney }
    },
  })

  // The person's choice wins over the plan of a badge that is loaded later.
  const [chosenPlan, choosePlan] = useState<VerificationPlan>()
  const plan = chosenPlan ?? badge.value?.plan ?? 'YEARLY'
  const { t, language } = useTranslation()
  const offer = prices.value && {
    ...prices.value,
    message: translateServerText(prices.value.message, language) || t('badge.pay.pausedNote'),
    price: planPrice(prices.value, plan),
    walletPrice: walletPrice(prices.value, plan),
  }

  const reloadAll = (method: 'refresh' | 'invalidate') =>
    Promise.all([badge, prices, balance].map((record) => record[method]()))
  const reload = async () => void (await reloadAll('refresh'))
  useRefetchOnWalletChange(reloadAll)

  return {
    page,
    badge,
    prices,
    offer,
    /** In dollars; `undefined` if unknown. */
    balance: balance.value?.available ?? badge.value?.balance,
    /** The sum of recharges that the staff has yet to approve; 0 if unknown. */
    pendingMoney: balance.value?.pendingMoney ?? 0,
    isBalanceLoading: balance.isLoading || balance.isRefreshing,
    /** False for people who help run a page but may not see its wallet. */
    maySeeMoney: !(page && balance.isMissing),
    plan,
    choosePlan,
    reload,
  }
}

export type BadgeView = ReturnType<typeof useBadge>
