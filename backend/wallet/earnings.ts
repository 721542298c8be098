import type { Call } from '../frame/call'
import type { Frame } from '../frame/frame'
import { Refusal } from '../frame/refusal'
import { showPage } from '../pages/show'
import { showPerson } from '../people/show'
import { personActor } from '../posts/reactions'
import { actingPage } from '../world/pages'
import { peopleOf } from '../world/people'
import { settingsOf } from '../world/settings'
import { balanceOf, dollars, walletsOf } from './ledger'
import { postEarnings, rates } from './postEarnings'

const minimumFollowers = 1000

/** Whether the caller, or the page in `pageId`, can earn money with posts, and if not, why. */
export function monetizationOf(call: Call) {
  const { world, me } = call
  const page = actingPage(call, 'pageId', 'full_access')
  // A page earns for its owner, so the owner's setting and sanctions apply to it.
  const person = page ? peopleOf(world).get(page.owner) : me
  const { isWarned, isRestricted, restrictionReason } = person
  const { followers_count: followers } = page
    ? showPage(world, page, me)
    : showPerson(world, person, me)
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

export function registerEarnings(server: Frame) {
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
      .movements.where(({ type }) => type === 'CREATOR_EARNING')
      .filter((movement) => movement.owner === owner && movement.createdAt?.startsWith(month))
      .reduce((sum, { cents }) => sum + cents, 0)
    return {
      enabled,
      eligible,
      minimumFollowers,
      followers,
      totalEarning: dollars(earned),
      thisMonthEarning: dollars(thisMonth),
      balance: { available: dollars(earnings), lifetimeWithdrawn: dollars(withdrawn) },
      lastCalculatedAt: lastCalculation().toISOString(),
    }
  })

  server.get('/wallet/earnings/posts', (call) => {
    const most = settingsOf(call.world).earningPosts
    const all = postEarnings(call.me.id, most)
    return { items: call.paged(all), total: all.length }
  })

  server.get('/wallet/earnings/config', () => rates)
}
