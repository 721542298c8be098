export interface Toast {
  title: string
  message?: string
  preset?: 'done' | 'error'
  colour?: string
  /** Where the toast leads: it goes when it is pressed. */
  onPress?(): void
}
