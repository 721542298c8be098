/*
 * Works out whether a person or page may earn from posts, lets people switch earning on or off,
 * and reports what they earned. `getMonetization` is the common source of these answers, and the
 * wallet overview uses it too. The switch itself is membership in the wallets' `earners` set,
 * while the sums come from the ledger's transactions and the list by post from fixed rates.
 */
import type { ApiServer } from '../frame/apiServer'
import type { Call } from '../frame/call'
import { HttpError } from '../frame/httpError'
import { serializePage } from '../pages/serialize'
import { serializePerson } from '../people/serialize'
import { personActor } from '../posts/reactions'
import { readActingPage } from '../state/pages'
import { peopleOf } from '../state/people'
import { settingsOf } from '../state/settings'
import { balancesOf, toDollars, walletsOf } from './ledger'
import { listPostEarnings, rates } from './postEarnings'

const minimumFollowers = 1000

/** Whether the caller, or the page in `pageId`, can earn money with posts, and if not, why. */
export function getMonetization(call: Call) {
  const { state, me } = call
  const page = readActingPage(call, 'pageId', 'full_access')
  // A page earns for its owner, so the owner's setting and sanctions apply to it.
  const person = page ? peopleOf(state).get(page.owner) : me
  // Sanctions are read from the person, but the followers below are the page's own when a page is
  // asked about.
  const { isWarned, isRestricted, restrictionReason } = person
  const { followers_count: followers } = page
    ? serializePage(state, page, me)
    : serializePerson(state, person, me)
  // Exactly 1000 followers are enough. Falling below that makes `enabled` false but leaves the
  // person in `earners`, so earning resumes once the followers are back.
  const eligible = followers >= minimumFollowers
  return {
    enabled: eligible && !isRestricted && walletsOf(state).earners.has(person.id),
    eligible,
    followers,
    minimumFollowers,
    revenueSharePercent: 50,
    restrictionStatus: isRestricted ? 'RESTRICTED' : isWarned ? 'WARNED' : 'NONE',
    isWarning: isWarned,
    isRestricted,
    restrictionReason,
  }
}

/** Pretends that earnings are recalculated every half hour. */
const lastCalculationTime = () => new Date(Math.floor(Date.now() / 1_800_000) * 1_800_000)

/** These calls are about the caller, never a page: `withFields({})` leaves out a sent `pageId`. */
export function registerEarningsRoutes(server: ApiServer) {
  server.post('/wallet/monetization', (call) => {
    const { eligible, isRestricted } = getMonetization(call.withFields({}))
    const enabled = call.flag('enabled')
    // A missing flag must not pass for false, which would switch earning off.
    if (enabled === undefined) throw new HttpError(400, 'Please say whether to switch it on.')
    if (isRestricted) throw new HttpError(403, 'Your monetization is restricted.')
    if (!eligible)
      throw new HttpError(403, `You need ${minimumFollowers} followers to earn from your posts.`)
    const { earners } = walletsOf(call.state)
    if (enabled) earners.add(call.me.id)
    else earners.delete(call.me.id)
    // Worked out again, because the first result was made before `earners` changed.
    return getMonetization(call.withFields({}))
  })

  server.get('/wallet/earnings', (call) => {
    const { enabled, eligible, followers } = getMonetization(call.withFields({}))
    const owner = personActor(call.me.id)
    const { earned, withdrawable, withdrawn } = balancesOf(call.state, owner)
    // The "YYYY-MM" start of an ISO time, so a month begins at midnight UTC. A transaction without
    // `createdAt` matches no month and is left out.
    const month = new Date().toISOString().slice(0, 7)
    const thisMonth = walletsOf(call.state)
      .transactions.where(({ type }) => type === 'CREATOR_EARNING')
      .filter(
        (transaction) => transaction.owner === owner && transaction.createdAt?.startsWith(month),
      )
      .reduce((sum, { cents }) => sum + cents, 0)
    // `available` is here what can be withdrawn, not the balance for spending. `lastCalculatedAt`
    // is rounded down: 10:47 UTC gives 10:30.
    return {
      enabled,
      eligible,
      minimumFollowers,
      followers,
      totalEarning: toDollars(earned),
      thisMonthEarning: toDollars(thisMonth),
      balance: { available: toDollars(withdrawable), lifetimeWithdrawn: toDollars(withdrawn) },
      lastCalculatedAt: lastCalculationTime().toISOString(),
    }
  })

  server.get('/wallet/earnings/posts', (call) => {
    const minCount = settingsOf(call.state).earningPosts
    const earnings = listPostEarnings(call.me.id, minCount)
    return { items: call.paginate(earnings), total: earnings.length }
  })

  server.get('/wallet/earnings/config', () => rates)
}
