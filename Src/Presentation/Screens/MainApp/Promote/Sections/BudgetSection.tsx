import { useState } from 'react'
import { View } from 'react-native'
import { amountOf } from '@/Core/digits'
import { Slider } from '@/Platform/touch/Slider'
import { Card, Quiet } from '@/Presentation/Components/Card'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'
import { DateField } from '@/Presentation/Components/Form/DateField'
import { MoneyField } from '@/Presentation/Components/Form/MoneyField'
import { dayText } from '@/Presentation/Translations/dates'
import { currencySign, inDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { AdsConfig } from '@/Services/Ads/adsConfig'
import type { AdPlan } from '@/Services/Ads/campaign'
import { addDays, dateOfDay, dayOfDate, later, today } from '@/Services/Ads/days'
import { durationOf } from '@/Services/Ads/estimate'
import { adMoney } from '../adTexts'

type Budget = Pick<AdPlan, 'dailyBudget' | 'startDate' | 'endDate'>

interface BudgetSectionProps extends Budget {
  config: AdsConfig
  /** The campaign has started, and its start stays. */
  isBegun: boolean
  onChange(budget: Partial<Budget>): void
}

const STEP = 10

export function BudgetSection(props: BudgetSectionProps) {
  const { dailyBudget, startDate, endDate, config, isBegun, onChange } = props
  const { t, language } = useTranslation()
  const { limits, currency } = config
  const { minimumDailyBudget: least, maximumDailyBudget: most } = limits
  /** What is being typed, until the field is left. */
  const [typed, setTyped] = useState<string>()
  const days = durationOf(props, limits)
  const money = (amount: number) => adMoney(amount, currency, language)
  const lastEnd = addDays(startDate, limits.maximumDurationDays - 1)

  const commit = () => {
    if (typed !== undefined) onChange({ dailyBudget: amountOf(typed) || least })
    setTyped(undefined)
  }
  return (
    <Card
      title={t('promote.budget.title')}
      end={
        <Quiet>
          {t('promote.budget.days', {
            count: inDigits(days, language),
          })}
        </Quiet>
      }
    >
      <MoneyField
        label={`${t('promote.budget.daily')} (${t('promote.budget.perDay')})`}
        hint={t('promote.budget.range', { least: money(least), most: money(most) })}
        currency={currencySign(currency)}
        value={typed ?? String(dailyBudget)}
        onChangeText={setTyped}
        onBlur={commit}
        onSubmitEditing={commit}
      />
      <Slider
        label={t('promote.budget.daily')}
        testID="daily-budget"
        value={dailyBudget}
        min={least}
        max={most}
        step={STEP}
        onChange={(budget) => {
          setTyped(undefined)
          onChange({ dailyBudget: budget })
        }}
      />
      <Quiet>{t('promote.budget.region')}</Quiet>
      {isBegun ? (
        <View>
          <CommonTypography variant="semiRegular" fontFamily="Medium">
            {`${t('promote.budget.start')}: ${dayText(dateOfDay(startDate), language)}`}
          </CommonTypography>
          <Quiet>{t('promote.budget.begun')}</Quiet>
        </View>
      ) : (
        <DateField
          label={t('promote.budget.start')}
          value={dateOfDay(startDate)}
          min={dateOfDay(today())}
          max={dateOfDay(endDate)}
          onChange={(date) => onChange({ startDate: dayOfDate(date) })}
        />
      )}
      <DateField
        label={t('promote.budget.end')}
        value={dateOfDay(endDate)}
        min={dateOfDay(later(startDate, today()))}
        max={dateOfDay(lastEnd)}
        onChange={(date) => onChange({ endDate: dayOfDate(date) })}
      />
    </Card>
  )
}
