import { useEffect, useState, useSyncExternalStore } from 'react'
import { createListeners } from '@/Platform/listeners'
import { onCloseDialogs } from './closing'
import { ToastCard } from './ToastCard'
import type { Toast } from './toast.types'

export type { Toast } from './toast.types'

const SHOWN_MS = 4000

let shown: { toast: Toast; key: number } | null = null
let hosts: object[] = []
let ending: ReturnType<typeof setTimeout> | undefined
const listeners = createListeners()

function notify() {
  listeners.notify()
}

/** Shows a toast for 4 seconds at most, in place of an earlier one. */
export function showToast(toast: Toast): void {
  clearTimeout(ending)
  shown = { toast, key: (shown?.key ?? 0) + 1 }
  ending = setTimeout(hideToast, SHOWN_MS)
  notify()
}

function hideToast(): void {
  clearTimeout(ending)
  shown = null
  notify()
}

onCloseDialogs(hideToast)

/** Shows the toasts if it is the newest host: a `Modal` covers the app's host and has its own. */
export function ToastHost() {
  const [id] = useState(() => ({}))
  useEffect(() => {
    hosts = [...hosts, id]
    notify()
    return () => {
      hosts = hosts.filter((host) => host !== id)
      notify()
    }
  }, [id])
  const current = useSyncExternalStore(listeners.add, () => (hosts.at(-1) === id ? shown : null))
  return current && <ToastCard key={current.key} toast={current.toast} onGone={hideToast} />
}
