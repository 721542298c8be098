import type { Call } from '../frame/call'
import type { Frame } from '../frame/frame'
import { storeOrHold } from '../frame/hold'
import { Refusal } from '../frame/refusal'
import { startBadge } from '../people/badge'
import { pageActor, personActor } from '../posts/reactions'
import { actingPage } from '../world/pages'
import type { Person } from '../world/person'
import { settingsOf } from '../world/settings'
import { centsOf, centsOfTaka, charge } from './ledger'
import { endOpenPayments, openPayment, returnPaths } from './payments'

const plans = ['MONTHLY', 'YEARLY'] as const

export function registerBadge(server: Frame) {
  server.get('/users/verification-config', ({ world }) => settingsOf(world).verification)

  server.post('/users/verification', (call) => {
    const photos = sentPapers(call)
    if (!photos) throw new Refusal(400, 'Please add photos of both sides of your ID.')
    Object.assign(call.me, photos, {
      verification_status: 'PENDING',
      verification_notes: undefined,
    })
  })

  server.post('/users/verification/checkout', (call) => {
    const { world, me } = call
    const { buyEnabled, message, currency, monthlyAmount, yearlyAmount } =
      settingsOf(world).verification
    if (!buyEnabled) throw new Refusal(400, message)
    const plan = call.choice('plan', plans)
    if (!plan) throw new Refusal(400, 'Please choose a plan.')
    const page = actingPage(call, 'pageId', 'full_access')
    const photos = page ? undefined : sentPapers(call)
    if (!page && !photos && needsPapers(me))
      throw new Refusal(400, 'Please add photos of both sides of your ID.')

    const price = plan === 'YEARLY' ? yearlyAmount : monthlyAmount
    const cents = currency === 'BDT' ? centsOfTaka(price) : centsOf(price)
    const title = `Verified badge, ${plan === 'YEARLY' ? 'one year' : 'one month'}`
    const isKnown = page !== undefined || (!photos && me.verification_status === 'VERIFIED')
    const give = (isActive: boolean) =>
      storeOrHold(() => {
        if (page) {
          page.is_verified ||= isActive
          return
        }
        Object.assign(me, photos, { verification_badge_plan: plan })
        if (isActive) startBadge(me)
        else
          Object.assign(me, {
            verification_subscription_state: 'PENDING_APPROVAL',
            verification_status: 'PENDING',
            verification_notes: undefined,
          })
      })

    if (call.flag('useWallet') && settingsOf(world).badgePayment !== 'hosted') {
      const payer = page ? pageActor(page.id) : personActor(me.id)
      charge(world, payer, cents, { type: 'VERIFICATION', description: title })
      give(isKnown)
      return { paymentMode: 'wallet', status: isKnown ? 'ACTIVE' : 'PENDING_APPROVAL' }
    }

    // A new checkout cancels the caller's unfinished badge payments.
    endOpenPayments(call, returnPaths.badge)
    const before = me.verification_subscription_state
    if (!page) me.verification_subscription_state = 'PENDING_PAYMENT'
    const { checkoutUrl } = openPayment(call, {
      cents,
      title,
      returnPath: returnPaths.badge,
      settle: (result) => {
        if (!page) me.verification_subscription_state = before
        if (result === 'success') give(isKnown)
        if (result === 'pending') give(false)
      },
    })
    return { paymentMode: 'hosted', checkoutUrl, status: 'PENDING_PAYMENT' }
  })
}

/** Whether photos of the ID are needed: the first time, and again if the staff refused them. */
const needsPapers = ({ national_id_front, national_id_back, verification_status }: Person) =>
  !national_id_front || !national_id_back || /REJECTED|RESUBMIT/.test(verification_status)

/** URLs of the photos of the ID; undefined unless there is a photo of each side. */
function sentPapers(call: Call) {
  const sides = ['national_id_front', 'national_id_back'] as const
  if (!sides.every((side) => call.file(side)?.mimeType.startsWith('image/'))) return undefined
  return Object.fromEntries(sides.map((side) => [side, call.saveFile(side)]))
}
