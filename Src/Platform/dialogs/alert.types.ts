export interface AlertButton {
  text: string
  style?: 'default' | 'cancel' | 'destructive'
  onPress?: () => void
}

export interface Alerts {
  /** Ends when it is closed. Alerts wait for each other. At most three buttons; none means "OK". */
  showAlert(title: string, message?: string, buttons?: AlertButton[]): Promise<void>
  /** Runs it at once, or when the last open question is answered: nothing moves away below one. */
  onceAnswered(run: () => void): void
  askToConfirm(title: string, message: string, yes: string, destructive?: boolean): Promise<boolean>
}
