import { useSyncExternalStore } from 'react'
import { createListeners } from '@/Platform/listeners'
import { createAlertQueue, type ShownAlert } from './alertQueue'
import { DialogButton, DialogFrame } from './DialogFrame.web'

export type { AlertButton } from './alert.types'

let shownAlert: ShownAlert | null = null
let changeCount = 0
const listeners = createListeners()

export const { showAlert, showLockAlert, askToConfirm, afterAlerts, holdAlerts } = createAlertQueue(
  (alert) => {
    shownAlert = alert
    changeCount += 1
    listeners.notify()
  },
)

export function AlertHost() {
  const alert = useSyncExternalStore(listeners.add, () => shownAlert)
  // The key changes with each alert, so that the next one is mounted as a new dialog.
  return alert && <Dialog key={changeCount} alert={alert} />
}

function Dialog({ alert }: { alert: ShownAlert }) {
  const { title, message, buttons, backButton, press } = alert
  return (
    <DialogFrame
      role="alertdialog"
      title={title}
      message={message}
      onBack={() => {
        if (backButton) press(backButton)
      }}
      stackedButtons={buttons.length > 2}
      buttons={buttons.map((button, index) => (
        <DialogButton
          key={index}
          text={button.text}
          style={button.style}
          onPress={() => press(button)}
        />
      ))}
    />
  )
}
