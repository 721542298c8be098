import { useState } from 'react'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import type { VerificationPlan } from '@/Core/types'
import { useRecord } from '@/Presentation/Loading/useRecord'
import { serverSentence } from '@/Presentation/Translations/serverSentences'
import { useTranslation } from '@/Presentation/Translations/translator'
import { useWalletRefresh } from '@/Presentation/Wallet/useWalletRefresh'
import { fetchVerificationConfig } from '@/Services/Users/verification'
import { planPrice, walletPrice } from '@/Services/Wallet/badge'
import { loadPaidBadge } from '@/Services/Wallet/badgePayment'
import { fetchMoneyOnItsWay } from '@/Services/Wallet/recharges'
import { fetchWalletOverview, nullIfForbidden } from '@/Services/Wallet/wallet'

/** The badge of the active profile, its prices, and the wallet balance to pay it with. */
export function useBadge() {
  const { page, pageId, key } = useActor()
  const owner = `${page ? 'page' : 'person'} ${key}`

  const badge = useRecord(`badge ${owner}`, { load: () => loadPaidBadge(page) })
  const prices = useRecord('badge prices', { load: fetchVerificationConfig })
  const balance = useRecord(`balance ${owner}`, {
    async load() {
      const [wallet, onItsWay] = await Promise.all([
        nullIfForbidden(fetchWalletOverview({ limit: 1, pageId })),
        // Pages cannot recharge. Errors are ignored: the balance alone can still pay for the badge.
        page ? 0 : fetchMoneyOnItsWay().catch(() => 0),
      ])
      const available = wallet?.balance.available
      return available === undefined ? null : { available, onItsWay }
    },
  })

  // The person's choice wins over the plan of a badge that is loaded later.
  const [chosen, choose] = useState<VerificationPlan>()
  const plan = chosen ?? badge.value?.plan ?? 'YEARLY'
  const { t, language } = useTranslation()
  const offer = prices.value && {
    ...prices.value,
    message: serverSentence(prices.value.message, language) || t('badge.pay.pausedNote'),
    price: planPrice(prices.value, plan),
    walletPrice: walletPrice(prices.value, plan),
  }

  const load = (how: 'refresh' | 'invalidate') =>
    Promise.all([badge, prices, balance].map((part) => part[how]()))
  const reload = async () => void (await load('refresh'))
  useWalletRefresh(() => void load('invalidate'))

  return {
    page,
    badge,
    prices,
    offer,
    /** In dollars; `undefined` if unknown. */
    balance: balance.value?.available ?? badge.value?.balance,
    /** The sum of recharges that the staff has yet to approve; 0 if unknown. */
    onItsWay: balance.value?.onItsWay ?? 0,
    isBalanceLoading: balance.isLoading || balance.isRefreshing,
    /** False for people who help run a page but may not see its wallet. */
    maySeeMoney: !(page && balance.isMissing),
    plan,
    choose,
    reload,
  }
}

export type BadgeView = ReturnType<typeof useBadge>
