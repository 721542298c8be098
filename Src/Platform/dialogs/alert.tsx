import { Alert } from 'react-native'
import type { AlertButton } from './alert.types'
import { createAlertQueue } from './alertQueue'

export type { AlertButton } from './alert.types'

let changeCount = 0

// Alerts need a queue: React Native loses one that is shown while another app is in front, and
// closes an open one when the next is shown.
export const { showAlert, showLockAlert, askToConfirm, afterAlerts, holdAlerts } = createAlertQueue(
  (alert) => {
    changeCount += 1
    if (!alert) return
    const ownCount = changeCount
    const { title, message, buttons, backButton } = alert
    // An open alert cannot be hidden when it has to wait, for example for the app lock. Its answer
    // is ignored then, and the alert is shown again later.
    const press = (button?: AlertButton) => {
      if (ownCount === changeCount) alert.press(button)
    }
    Alert.alert(
      title,
      message,
      buttons.map((button) => ({ ...button, onPress: () => press(button) })),
      { cancelable: !!backButton, onDismiss: () => press(backButton) },
    )
  },
)

/** Renders nothing, as Android draws the alerts. */
export function AlertHost() {
  return null
}
