import { appState, onAppState } from '../frame/appState'
import { platformTheme } from '../look/look'
import type { AlertButton, AlertHold, Alerts } from './alert.types'
import { chooseAlert } from './chooseAlert'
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

interface QueuedAlert extends ShownAlert {
  isLockAlert: boolean
  resolveClosed(): void
  whenClosed: Promise<void>
}

/**
 * Creates a queue of alerts. It calls `setVisibleAlert` with the alert to show, or `null` for none.
 * An alert that was held back is shown again later.
 */
export function createAlertQueue(setVisibleAlert: (alert: ShownAlert | null) => void): Alerts {
  let queue: QueuedAlert[] = []
  let shown: QueuedAlert | undefined
  const holdReasons = new Set<AlertHold>()
  let emptyQueueCallbacks: (() => void)[] = []

  const updateShownAlert = () => {
    const next = chooseAlert({ queue, shown, isAppInactive: appState() !== 'active', holdReasons })
    if (next === shown) return
    shown = next
    setVisibleAlert(next ?? null)
  }
  onAppState(updateShownAlert)

  const createShowAlert =
    (isLockAlert: boolean): Alerts['showAlert'] =>
    (title, message, customButtons = []) => {
      // A message that only has "OK" is not queued twice, for example after a double press.
      const duplicate = queue.find(
        (queued) =>
          queued.isLockAlert === isLockAlert &&
          queued.title === title &&
          (queued.message ?? '') === (message ?? ''),
      )
      if (duplicate && customButtons.length === 0) return duplicate.whenClosed
      let resolveClosed = () => {}
      const whenClosed = new Promise<void>((resolve) => {
        resolveClosed = resolve
      })
      const buttons =
        customButtons.length > 0 ? customButtons.slice(0, 3) : [{ text: platformTheme().words.ok }]
      const alert: QueuedAlert = {
        isLockAlert,
        title,
        message: message || undefined,
        buttons,
        backButton:
          buttons.find(({ style }) => style === 'cancel') ??
          (buttons.length === 1 ? buttons[0] : undefined),
        resolveClosed,
        whenClosed,
        press(button) {
          if (!queue.includes(alert)) return
          queue = queue.filter((queued) => queued !== alert)
          shown = undefined
          setVisibleAlert(null)
          resolveClosed()
          try {
            // Before the next alert opens: if the button signs out, the queued alerts are
            // cancelled.
            button?.onPress?.()
          } finally {
            updateShownAlert()
          }
          if (queue.length > 0) return
          const dueCallbacks = emptyQueueCallbacks
          emptyQueueCallbacks = []
          for (const run of dueCallbacks) run()
        },
      }
      queue = [...queue, alert]
      updateShownAlert()
      return whenClosed
    }
  const showAlert = createShowAlert(false)

  onCloseDialogs(() => {
    const cancelled = queue
    queue = []
    emptyQueueCallbacks = []
    updateShownAlert()
    for (const { resolveClosed } of cancelled) resolveClosed()
  })

  return {
    showAlert,
    showLockAlert: createShowAlert(true),

    async askToConfirm(title, message, confirmLabel, destructive) {
      let isConfirmed = false
      await showAlert(title, message, [
        { text: platformTheme().words.cancel, style: 'cancel' },
        {
          text: confirmLabel,
          style: destructive ? 'destructive' : 'default',
          onPress: () => {
            isConfirmed = true
          },
        },
      ])
      return isConfirmed
    },

    afterAlerts(run) {
      if (queue.length > 0) emptyQueueCallbacks.push(run)
      else run()
    },

    holdAlerts(hold) {
      holdReasons.add(hold)
      updateShownAlert()
      return () => {
        holdReasons.delete(hold)
        updateShownAlert()
      }
    },
  }
}
