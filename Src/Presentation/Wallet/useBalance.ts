import type { Id } from '@/Core/types'
import { useRecord } from '@/Presentation/Loading/useRecord'
import { fetchWalletOverview } from '@/Services/Wallet/wallet'
import { useRefetchOnWalletChange } from './useRefetchOnWalletChange'

/** The available dollars of the person or of one of their pages; `undefined` if unknown. */
export function useBalance(pageId?: Id): number | undefined {
  const { value, invalidate } = useRecord(`balance ${pageId ?? 'own'}`, {
    load: async () => (await fetchWalletOverview({ limit: 1, pageId })).balance.available ?? null,
  })
  useRefetchOnWalletChange(() => void invalidate())
  return value
}
