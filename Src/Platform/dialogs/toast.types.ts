export interface Toast {
  title: string
  message?: string
  preset?: 'done' | 'error'
  colour?: string
  /** Called when the toast is pressed, which also closes it. */
  onPress?(): void
}
