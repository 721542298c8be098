import { Alert } from 'react-native'
import { alertQueue } from './alertQueue'

export type { AlertButton } from './alert.types'

// The system closes a dialog without a word when the next one comes.
export const { showAlert, askToConfirm, onceAnswered } = alertQueue((alert) => {
  if (!alert) return
  const { title, message, buttons, backButton, press } = alert
  Alert.alert(
    title,
    message,
    buttons.map((button) => ({ ...button, onPress: () => press(button) })),
    { cancelable: !!backButton, onDismiss: () => backButton && press(backButton) },
  )
})

/** The system draws the dialogs. */
export function AlertHost() {
  return null
}
