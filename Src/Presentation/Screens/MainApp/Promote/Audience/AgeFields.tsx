import { View } from 'react-native'
import { ChoiceChips } from '@/Presentation/Components/Choices/ChoiceChips'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { AdAge } from '@/Services/Ads/campaign'
import { AGES } from '@/Services/Ads/targeting'
import { SliderRow } from '../SliderRow'

const MODES = ['range', 'below', 'upto'] as const
/** In the modes "below" and "upto", the maximum age cannot be set lower than this. */
const MIN_UPPER_AGE = 16

export function AgeFields({ age, onChange }: { age: AdAge; onChange(age: AdAge): void }) {
  const { t, language } = useTranslation()
  const { mode, minAge, maxAge } = age
  const isRange = mode === 'range'
  return (
    <View style={{ gap: 12 }}>
      <ChoiceChips
        label={t('audience.age')}
        options={MODES.map((value) => ({ value, text: t(`audience.modes.${value}`) }))}
        chosen={mode}
        onChoose={(chosen) =>
          onChange({ ...age, mode: chosen, maxAge: Math.max(maxAge, MIN_UPPER_AGE) })
        }
      />
      {isRange && (
        <SliderRow
          label={t('audience.youngest')}
          formatValue={(value) => formatDigits(value, language)}
          value={minAge}
          min={AGES.youngest}
          max={maxAge}
          onChange={(value) => onChange({ ...age, minAge: Math.min(value, maxAge) })}
        />
      )}
      <SliderRow
        label={t(isRange ? 'audience.oldest' : 'audience.limit')}
        formatValue={(value) => formatDigits(value, language) + (value >= AGES.oldest ? '+' : '')}
        value={maxAge}
        min={isRange ? minAge : MIN_UPPER_AGE}
        max={AGES.oldest}
        // Lower `minAge` too: outside the range mode it is hidden, and could exceed the limit.
        onChange={(value) => onChange({ ...age, minAge: Math.min(minAge, value), maxAge: value })}
      />
    </View>
  )
}
