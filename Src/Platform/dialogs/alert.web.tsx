import { useSyncExternalStore } from 'react'
import { alertQueue, type ShownAlert } from './alertQueue'
import { DialogButton, DialogFrame } from './DialogFrame.web'

export type { AlertButton } from './alert.types'

let shown: ShownAlert | null = null
const listeners = new Set<() => void>()

export const { showAlert, askToConfirm } = alertQueue((alert) => {
  shown = alert
  for (const listener of listeners) listener()
})

function subscribe(listener: () => void): () => void {
  listeners.add(listener)
  return () => {
    listeners.delete(listener)
  }
}

export function AlertHost() {
  const alert = useSyncExternalStore(subscribe, () => shown)
  return alert && <Dialog alert={alert} />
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
