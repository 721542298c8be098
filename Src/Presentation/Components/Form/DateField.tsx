import { StyleSheet, View } from 'react-native'
import { toDhakaClock } from '@/Core/Network'
import { type DateOptions, pickDate } from '@/Platform/dialogs/datePicker'
import { hideKeyboard } from '@/Platform/touch/keyboard'
import { clockText, dayText, shortDayText } from '@/Presentation/Translations/dates'
import { useTranslation } from '@/Presentation/Translations/translator'
import { Field, type FieldProps } from './Field'
import { PickBox } from './PickBox'

interface DateFieldProps extends FieldProps, Pick<DateOptions, 'min' | 'max' | 'byYear'> {
  value?: Date
  placeholder?: string
  withTime?: boolean
  onChange(date: Date): void
}

/** A form field for a date, and with `withTime` also for the time. */
export function DateField(props: DateFieldProps) {
  const { value, placeholder, withTime = false, onChange, min, max, byYear, ...field } = props
  const { label, error } = field
  const { t, language } = useTranslation()
  const hasError = Boolean(error)
  const pick = async (mode: DateOptions['mode']) => {
    hideKeyboard()
    const initial = value ?? new Date(toDhakaClock())
    const clamped = min && initial < min ? min : max && initial > max ? max : initial
    const picked = await pickDate({ mode, value: clamped, min, max, byYear, title: label })
    if (picked) onChange(mode === 'date' ? combineDayAndTime(picked, clamped) : picked)
  }
  return (
    <Field {...field}>
      <View style={styles.boxes}>
        <PickBox
          label={label}
          text={value && (byYear ? dayText : shortDayText)(value, language)}
          placeholder={placeholder ?? t('shared.chooseDay')}
          icon="calendar-outline"
          hasError={hasError}
          onPress={() => void pick('date')}
          style={styles.day}
        />
        {withTime && (
          <PickBox
            label={label}
            text={value && clockText(value, language)}
            placeholder={t('shared.chooseTime')}
            hasError={hasError}
            onPress={() => void pick('time')}
            style={styles.time}
          />
        )}
      </View>
    </Field>
  )
}

/** `day` with the hours and minutes of `time`. */
function combineDayAndTime(day: Date, time: Date): Date {
  const date = new Date(day)
  date.setHours(time.getHours(), time.getMinutes(), 0, 0)
  return date
}

const styles = StyleSheet.create({
  boxes: { flexDirection: 'row', gap: 12 },
  day: { flex: 3 },
  time: { flex: 2 },
})
