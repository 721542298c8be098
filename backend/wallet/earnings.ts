import type { ApiServer } from '../frame/apiServer'
import type { Call } from '../frame/call'
import { Refusal } from '../frame/refusal'
import { serializePage } from '../pages/serialize'
import { serializePerson } from '../people/serialize'
import { personActor } from '../posts/reactions'
import { readActingPage } from '../world/pages'
import { peopleOf } from '../world/people'
import { settingsOf } from '../world/settings'
import { balanceOf, toDollars, walletsOf } from './ledger'
import { postEarnings, rates } from './postEarnings'

const minimumFollowers = 1000

/** Whether the caller, or the page in `pageId`, can earn money with posts, and if not, why. */
export function monetizationOf(call: Call) {
  const { world, me } = call
  const page = readActingPage(call, 'pageId', 'full_access')
  // A page earns for its owner, so the owner's setting and sanctions apply to it.
  const person = page ? peopleOf(world).get(page.owner) : me
  const { isWarned, isRestricted, restrictionReason } = person
  const { followers_count: followers } = page
    ? serializePage(world, page, me)
    : serializePerson(world, person, me)
  const eligible = followers >= minimumFollowers
  return {
    enabled: eligible && !isRestricted && walletsOf(world).earners.has(person.id),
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
const lastCalculation = () => new Date(Math.floor(Date.now() / 1_800_000) * 1_800_000)

export function registerEarnings(server: ApiServer) {
  server.post('/wallet/monetization', (call) => {
    const { eligible, isRestricted } = monetizationOf(call.withFields({}))
    const enabled = call.flag('enabled')
    if (enabled === undefined) throw new Refusal(400, 'Please say whether to switch it on.')
    if (isRestricted) throw new Refusal(403, 'Your monetization is restricted.')
    if (!eligible)
      throw new Refusal(403, `You need ${minimumFollowers} followers to earn from your posts.`)
    const { earners } = walletsOf(call.world)
    if (enabled) earners.add(call.me.id)
    else earners.delete(call.me.id)
    return monetizationOf(call.withFields({}))
  })

  server.get('/wallet/earnings', (call) => {
    const { enabled, eligible, followers } = monetizationOf(call.withFields({}))
    const owner = personActor(call.me.id)
    const { earned, earnings, withdrawn } = balanceOf(call.world, owner)
    const month = new Date().toISOString().slice(0, 7)
    const thisMonth = walletsOf(call.world)
      .transactions.where(({ type }) => type === 'CREATOR_EARNING')
      .filter(
        (transaction) => transaction.owner === owner && transaction.createdAt?.startsWith(month),
      )
      .reduce((sum, { cents }) => sum + cents, 0)
    return {
      enabled,
      eligible,
      minimumFollowers,
      followers,
      totalEarning: toDollars(earned),
      thisMonthEarning: toDollars(thisMonth),
      balance: { available: toDollars(earnings), lifetimeWithdrawn: toDollars(withdrawn) },
      lastCalculatedAt: lastCalculation().toISOString(),
    }
  })

  server.get('/wallet/earnings/posts', (call) => {
    const minCount = settingsOf(call.world).earningPosts
    const earnings = postEarnings(call.me.id, minCount)
    return { items: call.paginate(earnings), total: earnings.length }
  })

  server.get('/wallet/earnings/config', () => rates)
}
