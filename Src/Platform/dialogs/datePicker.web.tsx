import { DateDialog } from './DateDialog'
import type { PickDate } from './datePicker.types'
import { showUntilAnswered } from './questions'

export type { DateOptions } from './datePicker.types'

export const pickDate: PickDate = (options) =>
  showUntilAnswered<Date>((answer) => <DateDialog options={options} onAnswer={answer} />)
