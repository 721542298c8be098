export interface AlertButton {
  text: string
  style?: 'default' | 'cancel' | 'destructive'
  onPress?: () => void
}

/**
 * Ends when it is closed. Alerts wait for each other, for the person to be back in the app and to have
 * opened its lock. At most three buttons; none means "OK".
 */
type ShowAlert = (title: string, message?: string, buttons?: AlertButton[]) => Promise<void>

/** What keeps alerts back: the lock lets its own through, a person on the way out hears nothing more. */
export type AlertHold = 'lock' | 'leaving'

export interface Alerts {
  showAlert: ShowAlert
  /** For the app lock alone: over it, before all that waits. */
  showLockAlert: ShowAlert
  askToConfirm(title: string, message: string, yes: string, destructive?: boolean): Promise<boolean>
  /** Runs it at once, or when the last open question is answered: nothing moves away below one. */
  onceAnswered(run: () => void): void
  /** Until the answer is called. What was open comes again then. */
  holdAlerts(hold: AlertHold): () => void
}
