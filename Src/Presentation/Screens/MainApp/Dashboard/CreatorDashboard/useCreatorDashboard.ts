import { useState } from 'react'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { useRecord } from '@/Presentation/Loading/useRecord'
import { useMoneyNews } from '@/Presentation/Wallet/useMoneyNews'
import {
  clearCreatorDashboardCache,
  fetchCreatorDashboard,
} from '@/Services/Creator/creatorDashboard'
import { figuresOf, type Period } from '@/Services/Creator/creatorPosts'
import {
  fetchEarningsOverview,
  fetchPostEarnings,
  forgetEarnings,
} from '@/Services/Wallet/earnings'
import { fetchMonetization, ifAllowed } from '@/Services/Wallet/wallet'

/**
 * How whom the person acts as does. One load serves all periods. What each post has earned is loaded
 * only where it is shown.
 */
export function useCreatorDashboard(showsPostEarnings: boolean) {
  const { isPage, pageId, key } = useActor()
  const [period, setPeriod] = useState<Period>(28)

  const data = useRecord(`creator ${isPage} ${key}`, {
    load: () => fetchCreatorDashboard(key, isPage),
  })
  const monetization = useRecord(`monetization ${isPage} ${key}`, {
    load: () => ifAllowed(fetchMonetization(pageId)),
  })
  // What a person earns is nothing of their page's.
  const earnings = useRecord(isPage ? null : 'earnings', { load: () => fetchEarningsOverview() })
  const postEarnings = useRecord(isPage || !showsPostEarnings ? null : 'post earnings', {
    load: () => fetchPostEarnings(),
  })

  useMoneyNews(() => {
    fetchEarningsOverview.forget()
    void monetization.hearNews()
    void earnings.hearNews()
  })

  return {
    isPage,
    ownerKey: key,
    period,
    setPeriod,
    data,
    figures: data.value && figuresOf(data.value, period),
    monetization,
    earnings,
    postEarnings,
    async reload() {
      clearCreatorDashboardCache()
      forgetEarnings()
      const parts = [data, monetization, earnings, postEarnings]
      await Promise.all(parts.map((part) => part.refresh()))
    },
  }
}

type CreatorDashboard = ReturnType<typeof useCreatorDashboard>

/** With what was read: tabs are drawn only then. */
export type LoadedDashboard = CreatorDashboard & {
  figures: NonNullable<CreatorDashboard['figures']>
}
