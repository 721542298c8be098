import { appState, onAppState } from '../frame/appState'
import { platformTheme } from '../look/look'
import type { AlertButton, AlertHold, Alerts } from './alert.types'
import { alertInFront } from './alertInFront'
import { onCloseDialogs } from './closing'

export interface ShownAlert {
  title: string
  message?: string
  buttons: AlertButton[]
  /** What the back button presses; `undefined`: the person has to choose. */
  backButton?: AlertButton
  /** Closes the alert and does what the button does, if there is one. */
  press(button?: AlertButton): void
}

interface WaitingAlert extends ShownAlert {
  isOfLock: boolean
  end(): void
  ended: Promise<void>
}

/**
 * Creates a queue of alerts. It calls `show` with the alert to display, or with `null` to hide it.
 * An alert that was held back is shown again later.
 */
export function alertQueue(show: (alert: ShownAlert | null) => void): Alerts {
  let waiting: WaitingAlert[] = []
  let shown: WaitingAlert | undefined
  const holds = new Set<AlertHold>()
  let afterwards: (() => void)[] = []

  const refresh = () => {
    const next = alertInFront({ waiting, shown, isAway: appState() !== 'active', holds })
    if (next === shown) return
    shown = next
    show(next ?? null)
  }
  onAppState(refresh)

  const ask =
    (isOfLock: boolean): Alerts['showAlert'] =>
    (title, message, given = []) => {
      // A message that only has "OK" is not queued twice, for example after a double press.
      const same = waiting.find(
        (other) =>
          other.isOfLock === isOfLock &&
          other.title === title &&
          (other.message ?? '') === (message ?? ''),
      )
      if (same && given.length === 0) return same.ended
      let end = () => {}
      const ended = new Promise<void>((resolve) => {
        end = resolve
      })
      const buttons = given.length > 0 ? given.slice(0, 3) : [{ text: platformTheme().words.ok }]
      const alert: WaitingAlert = {
        isOfLock,
        title,
        message: message || undefined,
        buttons,
        backButton:
          buttons.find(({ style }) => style === 'cancel') ??
          (buttons.length === 1 ? buttons[0] : undefined),
        end,
        ended,
        press(button) {
          if (!waiting.includes(alert)) return
          waiting = waiting.filter((other) => other !== alert)
          shown = undefined
          show(null)
          end()
          try {
            // Before the next alert opens: if the button signs out, the queued alerts are
            // cancelled.
            button?.onPress?.()
          } finally {
            refresh()
          }
          if (waiting.length > 0) return
          const due = afterwards
          afterwards = []
          for (const run of due) run()
        },
      }
      waiting = [...waiting, alert]
      refresh()
      return ended
    }
  const showAlert = ask(false)

  onCloseDialogs(() => {
    const closed = waiting
    waiting = []
    afterwards = []
    refresh()
    for (const { end } of closed) end()
  })

  return {
    showAlert,
    showLockAlert: ask(true),

    async askToConfirm(title, message, yes, destructive) {
      let answer = false
      await showAlert(title, message, [
        { text: platformTheme().words.cancel, style: 'cancel' },
        {
          text: yes,
          style: destructive ? 'destructive' : 'default',
          onPress: () => {
            answer = true
          },
        },
      ])
      return answer
    },

    onceAnswered(run) {
      if (waiting.length > 0) afterwards.push(run)
      else run()
    },

    holdAlerts(hold) {
      holds.add(hold)
      refresh()
      return () => {
        holds.delete(hold)
        refresh()
      }
    },
  }
}
