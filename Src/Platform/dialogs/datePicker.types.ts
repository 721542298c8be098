export interface DateOptions {
  mode: 'date' | 'time'
  value: Date
  /** The bounds apply to dates only. In the mode "time" the caller has to check the result. */
  min?: Date
  max?: Date
  title?: string
  /** On a phone, the calendar opens with the choice of the year, for example for a birthday. */
  byYear?: boolean
}

/** `null`: closed without a choice. */
export type PickDate = (options: DateOptions) => Promise<Date | null>
