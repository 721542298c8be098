import { platformLook } from '../look/look'
import type { AlertButton, Alerts } from './alert.types'

export interface ShownAlert {
  title: string
  message?: string
  buttons: AlertButton[]
  /** What the back button presses; `undefined`: the person has to choose. */
  backButton?: AlertButton
  /** Closes the alert, then runs what the button does. */
  press(button: AlertButton): void
}

/** `show` gets one alert at a time, and `null` when none is left. */
export function alertQueue(show: (alert: ShownAlert | null) => void): Alerts {
  const waiting: ShownAlert[] = []
  let held: (() => void)[] = []

  const showAlert: Alerts['showAlert'] = (title, message, given = []) =>
    new Promise((resolve) => {
      const buttons = given.length > 0 ? given.slice(0, 3) : [{ text: platformLook().words.ok }]
      const alert: ShownAlert = {
        title,
        message: message || undefined,
        buttons,
        backButton:
          buttons.find(({ style }) => style === 'cancel') ??
          (buttons.length === 1 ? buttons[0] : undefined),
        press(button) {
          if (waiting[0] !== alert) return
          waiting.shift()
          show(waiting[0] ?? null)
          resolve()
          button.onPress?.()
          if (waiting.length > 0) return
          const due = held
          held = []
          for (const run of due) run()
        },
      }
      waiting.push(alert)
      if (waiting.length === 1) show(alert)
    })

  const askToConfirm: Alerts['askToConfirm'] = async (title, message, yes, destructive) => {
    let answer = false
    await showAlert(title, message, [
      { text: platformLook().words.cancel, style: 'cancel' },
      {
        text: yes,
        style: destructive ? 'destructive' : 'default',
        onPress: () => {
          answer = true
        },
      },
    ])
    return answer
  }

  const onceAnswered: Alerts['onceAnswered'] = (run) => {
    if (waiting.length > 0) held.push(run)
    else run()
  }

  return { showAlert, askToConfirm, onceAnswered }
}
