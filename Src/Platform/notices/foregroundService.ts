import type { ShownNotice } from './notices.types'

/** The calls to Android. `asService`: as the one notification that keeps the app running. */
interface ServiceCalls {
  display(notice: ShownNotice, asService: boolean): Promise<void>
  cancel(id: string): Promise<void>
  startService(): void
  endService(): Promise<void>
}

/**
 * Android keeps an app running for one notification only, and removes it when the work ends. So the
 * notifications with `keepsAppRunning` take turns in that role, while the others and finished ones
 * are shown as ordinary notifications. `display(notice, true)` shows it in that role.
 */
export function createForegroundService({
  display,
  cancel,
  startService,
  endService,
}: ServiceCalls) {
  const keepAliveNotices = new Map<string, ShownNotice>()
  let serviceNoticeId: string | undefined

  const stopKeepingAlive = async (id: string) => {
    if (!keepAliveNotices.delete(id) || serviceNoticeId !== id) return
    const [next] = keepAliveNotices.values()
    serviceNoticeId = next?.id
    if (!next) return endService()
    // Replace its ordinary notification: the one that keeps the app running has an id of its own.
    await cancel(next.id)
    await display(next, true)
  }

  return {
    async show(notice: ShownNotice): Promise<void> {
      if (!notice.keepsAppRunning) {
        // Show the result first: Android may end a closed app as soon as the service stops.
        return display(notice, false).finally(() => stopKeepingAlive(notice.id))
      }
      keepAliveNotices.set(notice.id, notice)
      if (serviceNoticeId) return display(notice, serviceNoticeId === notice.id)
      serviceNoticeId = notice.id
      startService()
      await display(notice, true)
      // An earlier, failed try may have left an ordinary notification of the same id.
      await cancel(notice.id)
    },
    async remove(id: string): Promise<void> {
      await stopKeepingAlive(id)
      await cancel(id)
    },
  }
}
