import { useEffect, useState, useSyncExternalStore } from 'react'
import { createListeners } from '@/Platform/listeners'
import { onCloseDialogs } from './closing'
import { ToastCard } from './ToastCard'
import type { Toast } from './toast.types'

export type { Toast } from './toast.types'

const SHOWN_MS = 4000

let shownToast: { toast: Toast; key: number } | null = null
let hosts: object[] = []
let hideTimer: ReturnType<typeof setTimeout> | undefined
const hostListeners = createListeners()

function notifyHosts() {
  hostListeners.notify()
}

/** Shows a toast for 4 seconds at most, in place of an earlier one. */
export function showToast(toast: Toast): void {
  clearTimeout(hideTimer)
  shownToast = { toast, key: (shownToast?.key ?? 0) + 1 }
  hideTimer = setTimeout(hideToast, SHOWN_MS)
  notifyHosts()
}

function hideToast(): void {
  clearTimeout(hideTimer)
  shownToast = null
  notifyHosts()
}

onCloseDialogs(hideToast)

/** Shows the toasts if it is the newest host: a `Modal` covers the app's host and has its own. */
export function ToastHost() {
  const [thisHost] = useState(() => ({}))
  useEffect(() => {
    hosts = [...hosts, thisHost]
    notifyHosts()
    return () => {
      hosts = hosts.filter((host) => host !== thisHost)
      notifyHosts()
    }
  }, [thisHost])
  const current = useSyncExternalStore(hostListeners.add, () =>
    hosts.at(-1) === thisHost ? shownToast : null,
  )
  return current && <ToastCard key={current.key} toast={current.toast} onDismiss={hideToast} />
}
