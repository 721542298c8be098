import { DateTimePickerAndroid } from '@react-native-community/datetimepicker'
import { platformTheme } from '../look/look'
import { PlatformError } from '../phone/error'
import { oneAtATime } from '../phone/oneAtATime'
import { onCloseDialogs } from './closing'
import type { PickDate } from './datePicker.types'

export type { DateOptions } from './datePicker.types'

/** Always set: with a maximum date alone, the package's calendar rejects days before 1970. */
const MIN_DATE = new Date(1900, 0, 1)

export const pickDate: PickDate = oneAtATime(({ mode, value, min = MIN_DATE, max, byYear }) => {
  const unsubscribe = onCloseDialogs(() => {
    DateTimePickerAndroid.dismiss(mode).catch(() => {})
  })
  return new Promise<Date | null>((resolve, reject) => {
    const { words } = platformTheme()
    DateTimePickerAndroid.open({
      mode,
      value,
      minimumDate: min,
      maximumDate: max,
      startOnYearSelection: byYear,
      positiveButton: { label: words.confirm },
      negativeButton: { label: words.cancel },
      onValueChange: (_, date) => resolve(date),
      onDismiss: () => resolve(null),
      onError: (cause) =>
        reject(new PlatformError('failed', 'The calendar could not be opened.', { cause })),
    })
  }).finally(unsubscribe)
})
