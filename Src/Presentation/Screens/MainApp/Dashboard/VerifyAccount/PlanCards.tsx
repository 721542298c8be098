import { Pressable, StyleSheet, View } from 'react-native'
import type { VerificationPlan } from '@/Core/types'
import { Badge } from '@/Presentation/Components/Cards/Badge'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { groupDigits } from '@/Presentation/Translations/numbers'
import { type Language, useTranslation } from '@/Presentation/Translations/translator'
import type { VerificationConfig } from '@/Services/Users/verification'
import { planPrice, yearlySaving } from '@/Services/Wallet/badge'

const PLANS: readonly VerificationPlan[] = ['YEARLY', 'MONTHLY']

/** A price with its currency. Taka are rounded, and Bengali uses the word instead of the sign. */
function priceText(amount: number, currency: string, language: Language): string {
  if (currency !== 'BDT') {
    return `${currency === 'USD' ? '$' : `${currency} `}${groupDigits(amount, language)}`
  }
  const taka = groupDigits(Math.round(amount), language)
  return language === 'bn' ? `${taka} টাকা` : `৳${taka}`
}

interface PlanCardsProps {
  prices: VerificationConfig
  plan: VerificationPlan
  onChoose(plan: VerificationPlan): void
}

/** Chooses between the yearly and the monthly plan. */
export function PlanCards({ prices, plan, onChoose }: PlanCardsProps) {
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  const savedPercent = yearlySaving(prices)
  return (
    <View role="radiogroup" aria-label={t('badge.plans.title')} style={styles.plans}>
      {PLANS.map((option) => {
        const isChosen = option === plan
        const isYearly = option === 'YEARLY'
        return (
          <Pressable
            key={option}
            role="radio"
            aria-checked={isChosen}
            onPress={() => onChoose(option)}
            style={({ pressed }) => [
              styles.plan,
              { borderColor: isChosen ? palette.primary : palette.line },
              isChosen && { backgroundColor: `${palette.primary}14` },
              pressed && styles.pressed,
            ]}
          >
            <View style={styles.line}>
              <CommonTypography fontFamily="Bold">{t(`badge.plans.${option}`)}</CommonTypography>
              {isYearly && savedPercent > 0 && (
                <Badge
                  text={t('badge.plans.save', { percent: groupDigits(savedPercent, language) })}
                />
              )}
            </View>
            <CommonTypography
              variant="heading3"
              fontFamily="Bold"
              color={isChosen ? 'primaryText' : 'primaryContent'}
            >
              {priceText(planPrice(prices, option), prices.currency, language)}
            </CommonTypography>
            <CommonTypography variant="small" color="secondaryContent">
              {t(isYearly ? 'badge.plans.everyYear' : 'badge.plans.everyMonth')}
            </CommonTypography>
            <CommonTypography variant="small" color="secondaryContent">
              {t(isYearly ? 'badge.plans.yearlyNote' : 'badge.plans.monthlyNote')}
            </CommonTypography>
          </Pressable>
        )
      })}
    </View>
  )
}

const styles = StyleSheet.create({
  plans: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  plan: { flexGrow: 1, flexBasis: 140, gap: 4, padding: 14, borderWidth: 1.5, borderRadius: 14 },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  pressed: { opacity: 0.7 },
})
