import { StyleSheet, View } from 'react-native'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { SmallButton } from '@/Presentation/Components/Buttons/SmallButton'
import { Field, FieldBox, type FieldState } from '@/Presentation/Components/Form/Field'
import { FieldInput } from '@/Presentation/Components/Form/FieldInput'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'

const MAX_PRIZES = 5

interface PrizeFieldsProps extends FieldState {
  prizes: readonly string[]
  onChange(prizes: string[]): void
}

/** The fields for the prizes, from first place down. */
export function PrizeFields({ prizes, onChange, ...fieldState }: PrizeFieldsProps) {
  const { t, language } = useTranslation()
  return (
    <Field {...fieldState} label={t('contest.form.prizes')} required>
      {prizes.map((prize, index) => {
        const place = formatDigits(index + 1, language)
        return (
          <FieldBox key={index} hasError={Boolean(fieldState.error)}>
            <CommonTypography fontFamily="Bold" color="secondaryContent" textStyle={styles.place}>
              {`#${place}`}
            </CommonTypography>
            <FieldInput
              accessibilityLabel={t('contest.form.prizeExample', { place })}
              placeholder={t('contest.form.prizeExample', { place })}
              value={prize}
              onChangeText={(text) => onChange(prizes.map((old, i) => (i === index ? text : old)))}
            />
            {prizes.length > 1 && (
              <RoundButton
                icon="close"
                label={t('contest.form.removePrize', { place })}
                onPress={() => onChange(prizes.filter((_, i) => i !== index))}
              />
            )}
          </FieldBox>
        )
      })}
      {prizes.length < MAX_PRIZES && (
        <View style={styles.add}>
          <SmallButton
            icon="add"
            label={t('contest.form.addPrize')}
            onPress={() => onChange([...prizes, ''])}
          />
        </View>
      )}
    </Field>
  )
}

const styles = StyleSheet.create({
  place: { paddingLeft: 14 },
  add: { flexDirection: 'row' },
})
