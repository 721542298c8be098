import { Alert } from 'react-native'
import { alertQueue } from './alertQueue'

export type { AlertButton } from './alert.types'

let openings = 0

// The system loses an alert that comes while another app is in front, and closes the one that is open
// when the next one comes.
export const { showAlert, showLockAlert, askToConfirm, onceAnswered, holdAlerts } = alertQueue(
  (alert) => {
    openings += 1
    if (!alert) return
    const own = openings
    const { title, message, buttons, backButton, press } = alert
    Alert.alert(
      title,
      message,
      buttons.map((button) => ({ ...button, onPress: () => press(button) })),
      {
        cancelable: !!backButton,
        onDismiss() {
          if (own === openings) press(backButton)
        },
      },
    )
  },
)

/** The system draws the dialogs. */
export function AlertHost() {
  return null
}
