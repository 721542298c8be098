import { getApiErrorFallbackMessage, isUnclear, RequestError } from '@/Core/Network'
import { dedupeInFlight } from '@/Services/dedupeInFlight'
import { cameSince, idempotentCreate, isMakingAt, shortMemory } from '@/Services/idempotentCreate'
import { mayBeStale } from '@/Services/mayBeStale'
import type { WithdrawalRequest } from './records'
import { createWalletWithdrawal, getMyWithdrawals, type WithdrawalWish } from './wallet'

const LIST_LIMIT = 20

/**
 * The ids of the payout requests from before a try. If its response is lost, a new id in the list
 * shows that the try succeeded. Kept outside the screen, which may be closed before a retry.
 */
const memory = shortMemory()

/** When a response was last lost. For a while, the history may still lack that request. */
let unclearAt = 0

const keyOf = ({ id }: WithdrawalRequest) => id

interface AskedWithdrawal {
  request?: WithdrawalRequest
  /** True: `request` may come from an earlier tap, with another amount or account. */
  isEarlier: boolean
}

/** One payout request at a time: another tap joins it, even with a different amount or account. */
const requestOnce = dedupeInFlight(
  async (wish: WithdrawalWish) => {
    const isRetry = memory.read() !== undefined
    let created: WithdrawalRequest | undefined
    const create = idempotentCreate<WithdrawalWish, WithdrawalRequest>({
      list: async () => (await getMyWithdrawals({ limit: LIST_LIMIT })).rows,
      keyOf,
      // Any new request counts as the lost one, even if another amount or account is chosen by now.
      matches: () => true,
      async make() {
        if (isRetry && mayBeStale(unclearAt))
          throw new RequestError(getApiErrorFallbackMessage(502), 502)
        created = await createWalletWithdrawal(wish).catch((error) => {
          if (isUnclear(error)) unclearAt = Date.now()
          throw error
        })
        return created
      },
      memory,
    })
    const request = await create(wish)
    return { wish, request, isEarlier: isRetry && request !== created }
  },
  () => 'payout',
)

/**
 * Requests a payout. If an earlier request whose response was lost has arrived, returns that one
 * instead of sending another.
 */
export async function askWithdrawal(wish: WithdrawalWish): Promise<AskedWithdrawal> {
  const { wish: sentWish, request, isEarlier } = await requestOnce(wish)
  return { request, isEarlier: isEarlier || sentWish !== wish }
}

/**
 * Returns the request whose response was lost, as soon as the history on screen shows it. From then
 * on, another tap requests a new payout.
 */
export function arrivedAmong(shown: readonly WithdrawalRequest[]): WithdrawalRequest | undefined {
  const [request] = isMakingAt(memory) ? [] : cameSince(memory.read(), shown, keyOf)
  if (request) memory.write(undefined)
  return request
}
