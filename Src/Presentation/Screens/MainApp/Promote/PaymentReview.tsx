import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useAppNavigation, useClose } from '@/Core/Navigation/routes'
import { dialogsUntilSignOut } from '@/Core/Session/dialogsUntilSignOut'
import { settings } from '@/Core/settings'
import { showAlert } from '@/Platform/dialogs/alert'
import { Sheet, SheetScroll } from '@/Platform/dialogs/Sheet'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { SecondaryText } from '@/Presentation/Components/Cards/Card'
import { useSubmit } from '@/Presentation/Components/Form/useSubmit'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { shortDayText } from '@/Presentation/Translations/dates'
import { formatDigits, groupDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { RechargeSheet } from '@/Presentation/Wallet/RechargeSheet'
import { useMoneyFormat } from '@/Presentation/Wallet/useMoneyFormat'
import { notifyWalletChange } from '@/Presentation/Wallet/useRefetchOnWalletChange'
import { countDays, dayToDate } from '@/Services/Ads/days'
import { calculateAdEstimate } from '@/Services/Ads/estimate'
import {
  amountDue,
  fetchLaunchResult,
  type LaunchResult,
  type Order,
  payAndLaunchCampaign,
} from '@/Services/Ads/launch'
import { calculatePrice } from '@/Services/Ads/price'
import { startDateIfBegun } from '@/Services/Ads/promotion'
import { pageIdOf } from '@/Services/Posts/reading/postAuthor'
import { isCovered, recommendedRecharge } from '@/Services/Wallet/badge'
import { fetchPendingTotal } from '@/Services/Wallet/recharges'
import { toDollars } from '@/Services/Wallet/toDollars'
import { adMoney, rangeText } from './adTexts'

/** The suggested recharge, in dollars, if the missing amount is unknown. */
const DEFAULT_RECHARGE = 25

interface PaymentReviewProps {
  visible: boolean
  onClose(): void
  order: Order
  /** The payer's balance in dollars; `undefined` while unknown. */
  balance?: number
  /** Called if the campaign or the prices have changed meanwhile: reloads both. */
  onOutdated(): Promise<void>
}

const subtract = (a?: number, b?: number) =>
  a === undefined || b === undefined ? undefined : a - b

/** Shows a summary of the order, pays for it, and shows the result. */
export function PaymentReview(props: PaymentReviewProps) {
  const { visible, onClose, order, balance, onOutdated } = props
  const { t } = useTranslation()
  const formatDollars = useMoneyFormat()
  const navigation = useAppNavigation()
  const close = useClose()
  const [launched, setLaunched] = useState<Launched>()

  /** The amount that the recharge sheet suggests, in dollars. */
  const [suggestedRecharge, setSuggestedRecharge] = useState(DEFAULT_RECHARGE)
  const [isRecharging, setRecharging] = useState(false)
  /** Says how much money is missing, and offers to recharge it. */
  const explainShortfall = async (reportedShortfall?: number) => {
    const { askToConfirm, showAlert } = dialogsUntilSignOut()
    const { config, post } = order
    const amountOwed = toDollars(amountDue(order), config.currency)
    // The payment was refused, so a balance that seems sufficient must be stale.
    const trustedBalance =
      amountOwed !== undefined && Number(balance) >= amountOwed ? undefined : balance
    const shortfall = reportedShortfall ?? subtract(amountOwed, trustedBalance)
    const title = t('promote.payment.shortTitle')
    const pageId = pageIdOf(post.userDetails)
    // Count recharges that await approval, so that nobody pays them again. Pages cannot recharge.
    const pendingRecharge = pageId ? 0 : await fetchPendingTotal().catch(() => 0)
    const amount = formatDollars(pendingRecharge)
    if (shortfall !== undefined && pendingRecharge > 0 && isCovered(shortfall, pendingRecharge)) {
      return showAlert(title, t('promote.payment.enoughOnItsWay', { amount }))
    }
    const textParams = {
      balance: formatDollars(subtract(amountOwed, shortfall) ?? trustedBalance),
      missing: formatDollars(subtract(shortfall, pendingRecharge)),
      email: settings.supportEmail,
    }
    if (pageId) return showAlert(title, t('promote.payment.shortPage', textParams))
    const text = t('promote.payment.short', textParams)
    const message =
      pendingRecharge > 0 ? `${t('wallet.recharge.onItsWay', { amount })}\n\n${text}` : text
    if (!(await askToConfirm(title, message, t('promote.payment.recharge')))) return
    setSuggestedRecharge(
      shortfall === undefined ? DEFAULT_RECHARGE : recommendedRecharge(shortfall, pendingRecharge),
    )
    setRecharging(true)
  }

  const payment = useSubmit<never, LaunchResult>({
    send: () => payAndLaunchCampaign(order),
    findResult: () => fetchLaunchResult(order),
    async onSuccess(result) {
      onClose()
      void notifyWalletChange()
      if (result.kind === 'balanceTooLow') return explainShortfall(result.missing)
      if (result.kind === 'outdated') {
        const { showAlert } = dialogsUntilSignOut()
        await onOutdated()
        return showAlert(t('promote.payment.outdatedTitle'), t('promote.payment.outdated'))
      }
      if (result.kind !== 'running') {
        return showAlert(t('promote.payment.failedTitle'), t('promote.payment.failed'))
      }
      const { campaign } = result
      setLaunched({
        isFree: amountDue(order) === 0,
        paymentRef: campaign.paymentRef,
        futureStart: startDateIfBegun(campaign) ? undefined : campaign.startDate,
      })
    },
    failureTitle: t('promote.payment.failedTitle'),
    unknownOutcomeDialog: [t('promote.payment.unclearTitle'), t('promote.payment.unclear')],
  })

  return (
    <>
      <Sheet visible={visible} onClose={onClose} heights={['92%']} testID="payment-review">
        <Review
          order={order}
          balance={balance}
          isBusy={payment.busy}
          onPay={payment.press}
          onCancel={onClose}
        />
      </Sheet>
      <RechargeSheet
        key={suggestedRecharge}
        visible={isRecharging}
        onClose={() => setRecharging(false)}
        title={t('promote.payment.shortTitle')}
        amount={suggestedRecharge}
      >
        <SecondaryText>{t('promote.payment.rechargeText')}</SecondaryText>
      </RechargeSheet>
      <Sheet
        visible={launched !== undefined}
        onClose={() => setLaunched(undefined)}
        heights={['60%']}
        testID="launched"
      >
        <LaunchedNotice
          {...launched}
          onOpenManager={() => {
            setLaunched(undefined)
            navigation.navigate('AdManagerScreen', undefined, { pop: true })
          }}
          onClose={() => {
            setLaunched(undefined)
            close()
          }}
        />
      </Sheet>
    </>
  )
}

interface ReviewProps extends Pick<PaymentReviewProps, 'order' | 'balance'> {
  isBusy: boolean
  onPay(): void
  onCancel(): void
}

function Review({ order, balance, isBusy, onPay, onCancel }: ReviewProps) {
  const { t, language } = useTranslation()
  const formatDollars = useMoneyFormat()
  const palette = useDravikTheme()
  const { plan, config, live, post } = order
  const { currency } = config
  const currencyName =
    currency === 'BDT' || currency === 'USD' ? t(`promote.review.currencies.${currency}`) : currency
  const price = calculatePrice(plan, config, live?.totalCharge)
  const { totalReachMin, totalReachMax } = calculateAdEstimate(plan)
  const days = countDays(plan.startDate, plan.endDate)
  const formatMoney = (amount: number) => adMoney(amount, currency, language)
  const formatDay = (text: string) => shortDayText(dayToDate(text), language)
  const rows: [label: string, value: string][] = [
    [t('promote.review.goal'), t(`promote.goals.${plan.goal}.label`)],
    [t('promote.review.budget'), formatMoney(plan.dailyBudget)],
    [t('promote.review.start'), formatDay(plan.startDate)],
    [t('promote.review.end'), formatDay(plan.endDate)],
    [
      t('promote.review.duration'),
      t('promote.review.days', {
        count: formatDigits(days, language),
      }),
    ],
    [t('promote.review.reach'), rangeText(totalReachMin, totalReachMax, language)],
    [
      t('promote.review.guaranteed'),
      t('promote.review.impressions', {
        count: groupDigits(price.guaranteedImpressions, language),
      }),
    ],
    [t('promote.review.vat'), formatMoney(price.vatAmount)],
  ]
  if (live) {
    rows.push([t('promote.review.total'), formatMoney(price.totalCharge)])
    rows.push([t('promote.review.paid'), formatMoney(live.totalCharge)])
  }
  if (balance !== undefined) rows.push([t('promote.review.balance'), formatDollars(balance)])
  const dollars = currency === 'USD' ? undefined : toDollars(price.toPay, currency)
  const toPay = dollars
    ? `${formatMoney(price.toPay)} · ${formatDollars(dollars)}`
    : formatMoney(price.toPay)
  return (
    <>
      <SheetScroll contentContainerStyle={styles.content}>
        <SheetHeading icon="card-outline" title={t('promote.review.title')} />
        <SecondaryText>{t('promote.review.text', { currency: currencyName })}</SecondaryText>
        <View style={styles.rows}>
          {rows.map(([label, value]) => (
            <Row key={label} label={label} value={value} />
          ))}
        </View>
        {pageIdOf(post.userDetails) && (
          <SecondaryText>
            {t('promote.review.byPage', { name: post.userDetails.name })}
          </SecondaryText>
        )}
        <SecondaryText>{t('promote.review.note')}</SecondaryText>
      </SheetScroll>
      <View style={[styles.foot, { borderColor: palette.line }]}>
        <Row isMain label={t('promote.review.toPay')} value={toPay} />
        <CommonButton
          label={t(live && !price.toPay ? 'promote.review.change' : 'promote.review.pay')}
          loading={isBusy}
          onPress={onPay}
        />
        <CommonButton variant="outline" label={t('promote.review.keep')} onPress={onCancel} />
      </View>
    </>
  )
}

interface RowProps {
  label: string
  value: string
  isMain?: boolean
}

function Row({ label, value, isMain = false }: RowProps) {
  const palette = useDravikTheme()
  return (
    <View style={[styles.row, !isMain && styles.underlined, { borderColor: palette.base_300 }]}>
      <CommonTypography
        variant="semiRegular"
        fontFamily={isMain ? 'Bold' : 'Regular'}
        color={isMain ? undefined : 'secondaryContent'}
      >
        {label}
      </CommonTypography>
      <CommonTypography
        variant={isMain ? 'subHeading3' : 'semiRegular'}
        fontFamily="Bold"
        textStyle={styles.value}
      >
        {value}
      </CommonTypography>
    </View>
  )
}

interface Launched {
  /** A live campaign was changed at no extra cost. */
  isFree: boolean
  paymentRef?: string
  /** The first day, if the campaign has not begun yet. */
  futureStart?: string
}

interface LaunchedNoticeProps extends Partial<Launched> {
  onOpenManager(): void
  onClose(): void
}

function LaunchedNotice(props: LaunchedNoticeProps) {
  const { isFree, paymentRef, futureStart, onOpenManager, onClose } = props
  const { t, language } = useTranslation()
  const futureStartText =
    futureStart &&
    t('promote.launched.ahead', { day: shortDayText(dayToDate(futureStart), language) })
  const paidText = paymentRef
    ? t('promote.launched.text', { ref: paymentRef })
    : t('promote.launched.textWithout')
  return (
    <SheetScroll contentContainerStyle={styles.content}>
      <SheetHeading
        isSuccess
        icon="rocket-outline"
        title={t(`promote.launched.${futureStartText ? 'aheadTitle' : 'title'}`)}
      />
      <CommonTypography variant="semiRegular" color="secondaryContent" textStyle={styles.centred}>
        {isFree ? t('promote.launched.changed') : (futureStartText ?? paidText)}
      </CommonTypography>
      <CommonButton label={t('promote.launched.manager')} onPress={onOpenManager} />
      <CommonButton variant="outline" label={t('promote.launched.close')} onPress={onClose} />
    </SheetScroll>
  )
}

interface SheetHeadingProps {
  icon: 'card-outline' | 'rocket-outline'
  title: string
  isSuccess?: boolean
}

function SheetHeading({ icon, title, isSuccess = false }: SheetHeadingProps) {
  const palette = useDravikTheme()
  const colour = isSuccess ? (palette.dark ? '#5FD492' : '#15803D') : palette.primary
  return (
    <View style={styles.heading}>
      <View style={[styles.tile, { backgroundColor: `${colour}1F` }]}>
        <Icon name={icon} size={28} color={colour} />
      </View>
      <CommonTypography
        role="heading"
        variant="subHeading1"
        fontFamily="Bold"
        textStyle={styles.title}
      >
        {title}
      </CommonTypography>
    </View>
  )
}

const styles = StyleSheet.create({
  content: { gap: 14, paddingHorizontal: 20, paddingTop: 4, paddingBottom: 16 },
  foot: { gap: 10, paddingHorizontal: 20, paddingTop: 8, paddingBottom: 12, borderTopWidth: 1 },
  heading: { alignItems: 'center', gap: 10 },
  title: { textAlign: 'center' },
  tile: { alignItems: 'center', justifyContent: 'center', width: 56, height: 56, borderRadius: 18 },
  rows: { marginVertical: 2 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 16,
    minHeight: 36,
  },
  underlined: { borderBottomWidth: 1 },
  value: { flexShrink: 1, textAlign: 'right' },
  centred: { textAlign: 'center', lineHeight: 20 },
})
