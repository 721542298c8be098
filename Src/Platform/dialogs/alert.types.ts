export interface AlertButton {
  text: string
  style?: 'default' | 'cancel' | 'destructive'
  onPress?: () => void
}

export interface Alerts {
  /** Ends when it is closed. Alerts wait for each other. At most three buttons; none means "OK". */
  showAlert(title: string, message?: string, buttons?: AlertButton[]): Promise<void>
  askToConfirm(title: string, message: string, yes: string, destructive?: boolean): Promise<boolean>
}
