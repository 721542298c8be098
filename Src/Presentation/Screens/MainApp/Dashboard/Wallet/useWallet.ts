import { useState } from 'react'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { usePagedList } from '@/Presentation/Loading/usePagedList'
import { useRecord } from '@/Presentation/Loading/useRecord'
import { useRefetchOnWalletChange } from '@/Presentation/Wallet/useRefetchOnWalletChange'
import { clearFetchMeCache } from '@/Services/Users/currentUser'
import { refreshCurrentUser } from '@/Services/Users/refreshCurrentUser'
import { fetchEarningsOverview } from '@/Services/Wallet/earnings'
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
  nullIfForbidden,
} from '@/Services/Wallet/wallet'

export const FILTERS = ['all', 'recharge', 'spend', 'earn', 'withdraw'] as const
type Filter = (typeof FILTERS)[number]

const SERVER_TYPES: Record<Filter, string | undefined> = {
  all: undefined,
  recharge: 'TOPUP',
  spend: 'AD_SPEND',
  earn: 'CREATOR_EARNING',
  withdraw: 'WITHDRAWAL',
}

const [FIRST_PAGE_SIZE, NEXT_PAGE_SIZE] = [7, 5]
/** The most rows that the server returns at a time. */
const MAX_PAGE_SIZE = 50

/** A list that starts with a few rows and loads more only when the person asks for them. */
function useHistory<Row extends { createdAt?: string }>(
  name: string | null,
  keyOf: (row: Row) => string,
  fetchRows: (paging: { limit: number; offset: number }) => Promise<{ rows: Row[] }>,
) {
  return usePagedList<Row>(name, {
    keyOf,
    minRows: 0,
    // A refetch loads as many rows as before, up to `MAX_PAGE_SIZE`: the history must not shrink.
    load: ({ offset, rows }) =>
      fetchRows({
        offset,
        limit: offset
          ? NEXT_PAGE_SIZE
          : Math.min(MAX_PAGE_SIZE, Math.max(FIRST_PAGE_SIZE, rows.length)),
      }),
    mergePage: joinPages(keyOf),
  })
}

const idOf = ({ id }: { id: string | number }) => String(id)

/** The wallet of the active profile: balance, earnings, requests and transactions. */
export function useWallet() {
  const { isPage, pageId } = useActor()
  const owner = isPage ? `page ${pageId}` : 'me'
  const [filter, setFilter] = useState<Filter>('all')

  const overview = useRecord(`wallet ${owner}`, {
    load: () => nullIfForbidden(fetchWalletOverview({ limit: 1, pageId })),
  })
  const earnings = useRecord(isPage ? null : 'earnings', {
    async load() {
      // Skip the cache: this balance limits how much can be withdrawn.
      fetchEarningsOverview.clear()
      const loaded = await fetchEarningsOverview()
      // The server leaves out the balance of people who have never earned anything.
      return { ...loaded, balance: { available: 0, ...loaded.balance } }
    },
  })
  const recharges = useHistory<RechargeRequest>(`recharges ${owner}`, idOf, (paging) =>
    getMyRechargeRequests({ ...paging, pageId }),
  )
  const withdrawals = useHistory<WithdrawalRequest>(
    isPage ? null : 'withdrawals',
    idOf,
    getMyWithdrawals,
  )
  const transactions = useHistory<WalletTransaction>(
    `transactions ${owner} ${filter}`,
    ({ transactionRef }) => transactionRef,
    (paging) => getWalletTransactions({ ...paging, type: SERVER_TYPES[filter], pageId }),
  )

  const records = [overview, earnings, recharges, withdrawals, transactions]
  useRefetchOnWalletChange((method, change) => {
    // No money has moved: reloading the rest would only keep the button of a payout busy.
    if (change === 'settings') return overview[method]()
    for (const history of [recharges, withdrawals, transactions]) void history[method]()
    // Wait only for the balances: buttons stay busy until then, even if a history takes a minute.
    return Promise.all([overview[method](), earnings[method]()])
  })

  return {
    isPage,
    overview,
    earnings,
    recharges,
    withdrawals,
    transactions,
    filter,
    setFilter,
    async reload() {
      // Reload the person's record too: their country decides how they can recharge.
      clearFetchMeCache()
      await Promise.all([refreshCurrentUser(), ...records.map((record) => record.refresh())])
    },
  }
}

export type Wallet = ReturnType<typeof useWallet>
