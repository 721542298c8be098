import { getApiErrorFallbackMessage, mayHaveSucceeded, RequestError } from '@/Core/Network'
import { dedupeInFlight } from '@/Services/dedupeInFlight'
import {
  createItemKeyStore,
  findNewItems,
  idempotentCreate,
  isCreateInFlight,
} from '@/Services/idempotentCreate'
import { serverMayLagBehind } from '@/Services/serverMayLagBehind'
import type { WithdrawalRequest } from './records'
import { createWalletWithdrawal, getMyWithdrawals, type NewWithdrawal } from './wallet'

const LIST_LIMIT = 20

/**
 * The ids of the payout requests from before a try. If its response is lost, a new id in the list
 * shows that the try succeeded. Kept outside the screen, which may be closed before a retry.
 */
const previousIdStore = createItemKeyStore()

/** When a response was last lost. For a while, the history may still lack that request. */
let responseLostAt = 0

const keyOf = ({ id }: WithdrawalRequest) => id

interface WithdrawalResult {
  request?: WithdrawalRequest
  /** True: `request` may come from an earlier tap, with another amount or account. */
  isEarlier: boolean
}

/** One payout request at a time: another tap joins it, even with a different amount or account. */
const requestOnce = dedupeInFlight(
  async (withdrawal: NewWithdrawal) => {
    const isRetry = previousIdStore.read() !== undefined
    let created: WithdrawalRequest | undefined
    const create = idempotentCreate<NewWithdrawal, WithdrawalRequest>({
      list: async () => (await getMyWithdrawals({ limit: LIST_LIMIT })).rows,
      keyOf,
      // Any new request counts as the lost one, even if another amount or account is chosen by now.
      matches: () => true,
      async create() {
        if (isRetry && serverMayLagBehind(responseLostAt))
          throw new RequestError(getApiErrorFallbackMessage(502), 502)
        created = await createWalletWithdrawal(withdrawal).catch((error) => {
          if (mayHaveSucceeded(error)) responseLostAt = Date.now()
          throw error
        })
        return created
      },
      previousKeyStore: previousIdStore,
    })
    const request = await create(withdrawal)
    return { sentWithdrawal: withdrawal, request, isEarlier: isRetry && request !== created }
  },
  () => 'payout',
)

/**
 * Requests a payout. If an earlier request whose response was lost has arrived, returns that one
 * instead of sending another.
 */
export async function requestWithdrawal(withdrawal: NewWithdrawal): Promise<WithdrawalResult> {
  const { sentWithdrawal, request, isEarlier } = await requestOnce(withdrawal)
  return { request, isEarlier: isEarlier || sentWithdrawal !== withdrawal }
}

/**
 * Returns the request whose response was lost, as soon as the history on screen shows it: it is the
 * newest one, and its id is not in `previousIdStore`, which has those of the newest from before the
 * try. From then on, another tap requests a new payout.
 */
export function findLostRequest(
  history: readonly WithdrawalRequest[],
): WithdrawalRequest | undefined {
  const [request] = isCreateInFlight(previousIdStore)
    ? []
    : findNewItems(previousIdStore.read(), history.slice(0, 1), keyOf)
  if (request) previousIdStore.write(undefined)
  return request
}
