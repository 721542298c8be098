import { DateDialog } from './DateDialog'
import type { PickDate } from './datePicker.types'
import { ask } from './questions'

export type { DateOptions } from './datePicker.types'

export const pickDate: PickDate = (options) =>
  ask<Date>((answer) => <DateDialog options={options} onAnswer={answer} />)
