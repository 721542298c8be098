import { Alert } from 'react-native'
import type { AlertButton } from './alert.types'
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
    const { title, message, buttons, backButton } = alert
    // One that has to give way stays on the screen, also over the lock: it comes again, and counts then.
    const press = (button?: AlertButton) => {
      if (own === openings) alert.press(button)
    }
    Alert.alert(
      title,
      message,
      buttons.map((button) => ({ ...button, onPress: () => press(button) })),
      { cancelable: !!backButton, onDismiss: () => press(backButton) },
    )
  },
)

/** The system draws the dialogs. */
export function AlertHost() {
  return null
}
