import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { parseAmount } from '@/Core/digits'
import { Slider } from '@/Platform/touch/Slider'
import { Card, SecondaryText } from '@/Presentation/Components/Cards/Card'
import { DateField } from '@/Presentation/Components/Form/DateField'
import { MoneyField } from '@/Presentation/Components/Form/MoneyField'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { dayText } from '@/Presentation/Translations/dates'
import { currencySign, formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { useMoneyFormat } from '@/Presentation/Wallet/useMoneyFormat'
import type { AdLimits, AdsConfig } from '@/Services/Ads/adsConfig'
import type { AdCampaign, AdPlan } from '@/Services/Ads/campaign'
import { addDays, countDays, dateToDay, dayToDate, laterDay, today } from '@/Services/Ads/days'
import { calculatePrice } from '@/Services/Ads/price'
import { startDateIfBegun } from '@/Services/Ads/promotion'
import { toDollars } from '@/Services/Wallet/toDollars'
import { adMoney } from '../adTexts'
import { useSlide } from '../useSlide'
import { EstimateSection } from './EstimateSection'

type Budget = Pick<AdPlan, 'dailyBudget' | 'startDate' | 'endDate'>

interface BudgetSectionsProps {
  plan: AdPlan
  config: AdsConfig
  /** The paid campaign being changed: its charge is deducted. Once begun, its start is fixed. */
  live?: AdCampaign
  payer: Payer
  onChange(budget: Partial<Budget>): void
}

/** The person or page that pays. */
interface Payer {
  /** The page's name; `undefined` for a person. */
  name?: string
  /** In dollars; `undefined` while unknown. */
  balance?: number
}

const STEP = 10

/** Budget and dates, with the price and an estimate that update while the slider moves. */
export function BudgetSections({ plan, config, live, payer, onChange }: BudgetSectionsProps) {
  const { t, language } = useTranslation()
  const { startDate, endDate } = plan
  const { limits, currency } = config
  const { minimumDailyBudget: minBudget, maximumDailyBudget: maxBudget } = limits
  /** The text being typed, until the field loses focus or the slider moves. */
  const [typedText, setTypedText] = useState<string>()
  const slide = useSlide(plan.dailyBudget, (dailyBudget) => onChange({ dailyBudget }))
  const currentPlan = { ...plan, dailyBudget: slide.value }
  const formatMoney = (amount: number) => adMoney(amount, currency, language)
  return (
    <>
      <Card
        title={t('promote.budget.title')}
        end={
          <SecondaryText>
            {t('promote.budget.days', {
              count: formatDigits(countDays(startDate, endDate), language),
            })}
          </SecondaryText>
        }
      >
        <MoneyField
          label={`${t('promote.budget.daily')} (${t('promote.budget.perDay')})`}
          hint={t('promote.budget.range', {
            least: formatMoney(minBudget),
            most: formatMoney(maxBudget),
          })}
          currency={currencySign(currency)}
          value={typedText ?? String(currentPlan.dailyBudget)}
          onChangeText={(text) => {
            // Apply each change, not only on blur: a press on a button may leave the focus in the
            // field.
            setTypedText(text)
            onChange({ dailyBudget: Math.round(parseAmount(text) ?? minBudget) })
          }}
          onBlur={() => setTypedText(undefined)}
        />
        <Slider
          {...slide}
          onChange={(budget) => {
            // On a phone the slider leaves the focus in the field, so `onBlur` is not called.
            setTypedText(undefined)
            slide.onChange(budget)
          }}
          label={t('promote.budget.daily')}
          testID="daily-budget"
          min={minBudget}
          max={maxBudget}
          step={STEP}
        />
        <Price plan={currentPlan} config={config} alreadyPaid={live?.totalCharge} payer={payer} />
        <SecondaryText>{t('promote.budget.region')}</SecondaryText>
        <Schedule
          startDate={startDate}
          endDate={endDate}
          limits={limits}
          hasBegun={startDateIfBegun(live) !== undefined}
          onChange={onChange}
        />
      </Card>
      <EstimateSection plan={currentPlan} config={config} />
    </>
  )
}

interface PriceProps {
  plan: AdPlan
  config: AdsConfig
  alreadyPaid?: number
  payer: Payer
}

/** The amount to pay, next to the payer's balance. */
function Price({ plan, config, alreadyPaid, payer: { name: payerName, balance } }: PriceProps) {
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  const formatDollars = useMoneyFormat()
  const { vatToPay, toPay } = calculatePrice(plan, config, alreadyPaid)
  const formatMoney = (amount: number) => adMoney(amount, config.currency, language)
  // Also show the price in dollars, like the balance.
  const dollars = config.currency !== 'USD' && toDollars(toPay, config.currency)
  const details = [
    dollars && formatDollars(dollars),
    vatToPay > 0 && `${t('promote.review.vat')} ${formatMoney(vatToPay)}`,
  ].filter(Boolean)
  return (
    <View style={[styles.price, { backgroundColor: palette.surface4 }]}>
      <View style={styles.grows}>
        <CommonTypography variant="semiRegular" fontFamily="Bold">
          {t('promote.review.toPay')}
        </CommonTypography>
        {details.length > 0 && (
          <CommonTypography variant="small" color="secondaryContent">
            {details.join(' · ')}
          </CommonTypography>
        )}
        {balance !== undefined && (
          <CommonTypography testID="balance" variant="small" color="secondaryContent">
            {payerName
              ? t('promote.balanceOf', { name: payerName, amount: formatDollars(balance) })
              : t('promote.balance', { amount: formatDollars(balance) })}
          </CommonTypography>
        )}
      </View>
      <CommonTypography testID="to-pay" variant="subHeading1" fontFamily="Bold">
        {formatMoney(toPay)}
      </CommonTypography>
    </View>
  )
}

interface ScheduleProps extends Pick<Budget, 'startDate' | 'endDate'> {
  limits: AdLimits
  hasBegun: boolean
  onChange(schedule: Partial<Budget>): void
}

/** A component of its own, so that moving the budget slider does not re-render the date fields. */
function Schedule({ startDate, endDate, limits, hasBegun, onChange }: ScheduleProps) {
  const { t, language } = useTranslation()
  const latestEnd = addDays(startDate, limits.maximumDurationDays - 1)
  return (
    <>
      {hasBegun ? (
        <View>
          <CommonTypography variant="semiRegular" fontFamily="Medium">
            {`${t('promote.budget.start')}: ${dayText(dayToDate(startDate), language)}`}
          </CommonTypography>
          <SecondaryText>{t('promote.budget.begun')}</SecondaryText>
        </View>
      ) : (
        <DateField
          label={t('promote.budget.start')}
          value={dayToDate(startDate)}
          min={dayToDate(today())}
          max={dayToDate(endDate)}
          onChange={(date) => onChange({ startDate: dateToDay(date) })}
        />
      )}
      <DateField
        label={t('promote.budget.end')}
        value={dayToDate(endDate)}
        min={dayToDate(laterDay(startDate, today()))}
        max={dayToDate(latestEnd)}
        onChange={(date) => onChange({ endDate: dateToDay(date) })}
      />
    </>
  )
}

const styles = StyleSheet.create({
  price: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 14,
    paddingVertical: 10,
    borderRadius: 14,
  },
  grows: { flex: 1 },
})
