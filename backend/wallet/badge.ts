/*
 * Takes ID photos for verification and sells the verified badge to a person or to a page the
 * caller runs. The checkout works out the price and whether the badge may start without the staff,
 * then takes one of two ways: it charges the wallet at once, or it opens a hosted payment whose
 * `settle` goes on later. Both ways end in `completePurchase`, and only there do photos sent with
 * a checkout reach the person. Until a hosted payment ends, the person's subscription state is
 * PENDING_PAYMENT.
 */
import type { ApiServer } from '../frame/apiServer'
import type { Call } from '../frame/call'
import { runAfterSimulatedDelay } from '../frame/delay'
import { HttpError } from '../frame/httpError'
import { startBadge } from '../people/badge'
import { pageActor, personActor } from '../posts/reactions'
import { readActingPage } from '../state/pages'
import type { Person } from '../state/person'
import { settingsOf } from '../state/settings'
import { charge, takaToCents, toCents } from './ledger'
import { cancelOpenPayments, openPayment, returnPaths } from './payments'

const plans = ['MONTHLY', 'YEARLY'] as const

export function registerBadgeRoutes(server: ApiServer) {
  server.get('/users/verification-config', ({ state }) => settingsOf(state).verification)

  server.post('/users/verification', (call) => {
    const photos = saveIdPhotos(call)
    if (!photos) throw new HttpError(400, 'Please add photos of both sides of your ID.')
    Object.assign(call.me, photos, {
      verification_status: 'PENDING',
      verification_notes: undefined,
    })
  })

  server.post('/users/verification/checkout', (call) => {
    const { state, me } = call
    const { buyEnabled, message, currency, monthlyAmount, yearlyAmount } =
      settingsOf(state).verification
    if (!buyEnabled) throw new HttpError(400, message)
    const plan = call.choice('plan', plans)
    if (!plan) throw new HttpError(400, 'Please choose a plan.')
    const page = readActingPage(call, 'pageId', 'full_access')
    const photos = page ? undefined : saveIdPhotos(call)
    if (!page && !photos && needsIdPhotos(me))
      throw new HttpError(400, 'Please add photos of both sides of your ID.')

    const price = plan === 'YEARLY' ? yearlyAmount : monthlyAmount
    // A price in taka is already a number of cents: 500 BDT gives 500 cents, as does a price of 5
    // in another currency.
    const cents = currency === 'BDT' ? takaToCents(price) : toCents(price)
    const title = `Verified badge, ${plan === 'YEARLY' ? 'one year' : 'one month'}`
    // New photos have to be checked, so even a VERIFIED person who sends some waits again. A page
    // needs no photos and counts as approved.
    const isApproved = page !== undefined || (!photos && me.verification_status === 'VERIFIED')
    // Unless it starts now, a person's badge waits for the staff's approval.
    const completePurchase = (startsNow: boolean) =>
      runAfterSimulatedDelay(() => {
        if (page) {
          page.is_verified ||= startsNow
          return
        }
        // `photos` is undefined for a person who sent none; `Object.assign` skips it, so the
        // photos on record stay.
        Object.assign(me, photos, { verification_badge_plan: plan })
        if (startsNow) startBadge(me)
        else
          Object.assign(me, {
            verification_subscription_state: 'PENDING_APPROVAL',
            verification_status: 'PENDING',
            verification_notes: undefined,
          })
      })

    if (call.flag('useWallet') && settingsOf(state).badgePayment !== 'hosted') {
      const payer = page ? pageActor(page.id) : personActor(me.id)
      // `charge` throws when the balance is too small, so it must come before the purchase is
      // completed.
      charge(state, payer, cents, { type: 'VERIFICATION', description: title })
      completePurchase(isApproved)
      return { paymentMode: 'wallet', status: isApproved ? 'ACTIVE' : 'PENDING_APPROVAL' }
    }

    // A new checkout cancels the caller's unfinished badge payments.
    cancelOpenPayments(call, returnPaths.badge)
    // Read this only after the cancelling above: the `settle` of a cancelled payment puts back the
    // state from before it. Read earlier, it could be PENDING_PAYMENT, and a failed payment would
    // then restore that.
    const previousState = me.verification_subscription_state
    if (!page) me.verification_subscription_state = 'PENDING_PAYMENT'
    const { checkoutUrl } = openPayment(call, {
      cents,
      title,
      returnPath: returnPaths.badge,
      settle: (result) => {
        if (!page) me.verification_subscription_state = previousState
        if (result === 'success') completePurchase(isApproved)
        if (result === 'pending') completePurchase(false)
      },
    })
    return { paymentMode: 'hosted', checkoutUrl, status: 'PENDING_PAYMENT' }
  })
}

/** Whether photos of the ID are needed: the first time, and again if the staff refused them. */
const needsIdPhotos = ({ national_id_front, national_id_back, verification_status }: Person) =>
  !national_id_front || !national_id_back || /REJECTED|RESUBMIT/.test(verification_status)

/** URLs of the photos of the ID; undefined unless there is a photo of each side. */
function saveIdPhotos(call: Call) {
  const sides = ['national_id_front', 'national_id_back'] as const
  // Both sides are checked before either is saved, so a call with only one photo stores no file.
  if (!sides.every((side) => call.file(side)?.mimeType.startsWith('image/'))) return undefined
  return Object.fromEntries(sides.map((side) => [side, call.saveFile(side)]))
}
