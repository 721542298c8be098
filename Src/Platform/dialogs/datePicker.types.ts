export interface DateOptions {
  mode: 'date' | 'time'
  value: Date
  /** A phone's time dialog knows no bounds: check the answer. */
  min?: Date
  max?: Date
  title?: string
  /** A phone's calendar begins with the years, as for a birthday. */
  byYear?: boolean
}

/** `null`: closed without a choice. */
export type PickDate = (options: DateOptions) => Promise<Date | null>
