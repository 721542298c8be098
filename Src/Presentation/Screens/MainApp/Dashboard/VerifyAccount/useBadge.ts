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

/** The badge of whom the person acts as, its prices, and the money for it. */
export function useBadge() {
  const { page, pageId, key } = useActor()
  const owner = `${page ? 'page' : 'person'} ${key}`

  const badge = useRecord(`badge ${owner}`, { load: () => loadPaidBadge(page) })
  const prices = useRecord('badge prices', { load: fetchVerificationConfig })
  const balance = useRecord(`balance ${owner}`, {
    async load() {
      const [wallet, onItsWay] = await Promise.all([
        nullIfForbidden(fetchWalletOverview({ limit: 1, pageId })),
        // Recharges go to people alone. The badge can be paid without knowing of them.
        page ? 0 : fetchMoneyOnItsWay().catch(() => 0),
      ])
      const available = wallet?.balance.available
      return available === undefined ? null : { available, onItsWay }
    },
  })

  // What the person chose stays, whatever is loaded meanwhile.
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
    /** In dollars; nothing while nobody knows. */
    balance: balance.value?.available ?? badge.value?.balance,
    /** Paid for a recharge, and not in the balance yet. */
    onItsWay: balance.value?.onItsWay ?? 0,
    isBalanceLoading: balance.isLoading || balance.isRefreshing,
    /** Whoever helps with a page may do so without its money. */
    maySeeMoney: !(page && balance.isMissing),
    plan,
    choose,
    reload,
  }
}

export type BadgeView = ReturnType<typeof useBadge>
