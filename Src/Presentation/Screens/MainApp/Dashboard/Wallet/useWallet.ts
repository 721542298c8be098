import { useState } from 'react'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { RequestError } from '@/Core/Network'
import { usePagedList } from '@/Presentation/Loading/usePagedList'
import { useRecord } from '@/Presentation/Loading/useRecord'
import { useMoneyNews } from '@/Presentation/Wallet/useMoneyNews'
import { fetchEarningsOverview, forgetEarnings } from '@/Services/Wallet/earnings'
import { joinPages } from '@/Services/Wallet/joinPages'
import type {
  RechargeRequest,
  WalletTransaction,
  WithdrawalRequest,
} from '@/Services/Wallet/records'
import {
  fetchWalletOverview,
  getMyRechargeRequests,
  getMyWithdrawals,
  getWalletTransactions,
} from '@/Services/Wallet/wallet'

export const FILTERS = ['all', 'recharge', 'spend', 'earn', 'withdraw'] as const
export type Filter = (typeof FILTERS)[number]

const TYPES: Record<Filter, string | undefined> = {
  all: undefined,
  recharge: 'TOPUP',
  spend: 'AD_SPEND',
  earn: 'CREATOR_EARNING',
  withdraw: 'WITHDRAWAL',
}

const [FIRST_PAGE, NEXT_PAGE] = [7, 5]

/** A list that shows a few rows, and further ones when the person asks for them. */
function useHistory<Row extends { createdAt?: string }>(
  name: string | null,
  keyOf: (row: Row) => string,
  load: (stretch: { limit: number; offset: number }) => Promise<{ rows: Row[] }>,
) {
  return usePagedList<Row>(name, {
    keyOf,
    fewest: 0,
    load: ({ offset }) => load({ offset, limit: offset ? NEXT_PAGE : FIRST_PAGE }),
    join: joinPages(keyOf),
  })
}

const idOf = ({ id }: { id: string | number }) => String(id)

/** The money of whom the person acts as. */
export function useWallet() {
  const { isPage, pageId } = useActor()
  const owner = isPage ? `page ${pageId}` : 'me'
  const [filter, setFilter] = useState<Filter>('all')

  const overview = useRecord(`wallet ${owner}`, {
    load: () =>
      fetchWalletOverview({ limit: 1, pageId }).catch((error) => {
        // Whoever helps with a page may do so without seeing its money.
        if (isPage && error instanceof RequestError && error.statusCode === 403) return null
        throw error
      }),
  })
  const earnings = useRecord(isPage ? null : 'earnings', { load: () => fetchEarningsOverview() })
  const recharges = useHistory<RechargeRequest>(`recharges ${owner}`, idOf, (stretch) =>
    getMyRechargeRequests({ ...stretch, pageId }),
  )
  const withdrawals = useHistory<WithdrawalRequest>(
    isPage ? null : 'withdrawals',
    idOf,
    getMyWithdrawals,
  )
  const transactions = useHistory<WalletTransaction>(
    `transactions ${owner} ${filter}`,
    ({ transactionRef }) => transactionRef,
    (stretch) => getWalletTransactions({ ...stretch, type: TYPES[filter], pageId }),
  )

  const parts = [overview, earnings, recharges, withdrawals, transactions]
  const load = async (how: 'refresh' | 'renew') => {
    forgetEarnings()
    await Promise.all(parts.map((part) => part[how]()))
  }
  const reload = () => load('refresh')
  useMoneyNews(() => void load('renew'))

  return {
    isPage,
    overview,
    earnings,
    recharges,
    withdrawals,
    transactions,
    filter,
    setFilter,
    reload,
  }
}

export type Wallet = ReturnType<typeof useWallet>
