export interface AlertButton {
  text: string
  style?: 'default' | 'cancel' | 'destructive'
  onPress?: () => void
}

/**
 * Shows an alert and resolves when it is closed. Alerts are queued, and wait while another app is
 * in front or the app is locked. At most three buttons; "OK" when none are given.
 */
type ShowAlert = (title: string, message?: string, buttons?: AlertButton[]) => Promise<void>

/** What holds alerts back. `lock`: all but those of the app lock; `leaving`: all, at sign-out. */
export type AlertHold = 'lock' | 'leaving'

export interface Alerts {
  showAlert: ShowAlert
  /** For the app lock only: also shown while the app is locked. */
  showLockAlert: ShowAlert
  askToConfirm(
    title: string,
    message: string,
    confirmLabel: string,
    destructive?: boolean,
  ): Promise<boolean>
  /** Calls `run`, such as a navigation, once no alert is open or queued. Sign-out cancels it. */
  afterAlerts(run: () => void): void
  /** Holds alerts back, even an open one, until the returned function is called. */
  holdAlerts(hold: AlertHold): () => void
}
