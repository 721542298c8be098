import type { ShownNotice } from './notices.types'

/** The calls to Android. `asService`: as the one notification that keeps the app running. */
interface ServiceCalls {
  show(notice: ShownNotice, asService: boolean): Promise<void>
  remove(id: string): Promise<void>
  start(): void
  end(): Promise<void>
}

/**
 * Android keeps an app running for one notification only, and removes it when the work ends. So the
 * notifications with `keepsAppRunning` take turns in that role, while the others and finished ones
 * are shown as ordinary notifications.
 */
export function createForegroundService({ show, remove, start, end }: ServiceCalls) {
  const keepingAlive = new Map<string, ShownNotice>()
  let serviceId: string | undefined

  const release = async (id: string) => {
    if (!keepingAlive.delete(id) || serviceId !== id) return
    const [next] = keepingAlive.values()
    serviceId = next?.id
    if (!next) return end()
    await remove(next.id)
    await show(next, true)
  }

  return {
    async show(notice: ShownNotice): Promise<void> {
      if (!notice.keepsAppRunning) {
        // Show the result first: Android may end a closed app as soon as the service stops.
        return show(notice, false).finally(() => release(notice.id))
      }
      keepingAlive.set(notice.id, notice)
      if (serviceId) return show(notice, serviceId === notice.id)
      serviceId = notice.id
      start()
      await show(notice, true)
      // An earlier, failed try may have left an ordinary notification of the same id.
      await remove(notice.id)
    },
    async remove(id: string): Promise<void> {
      await release(id)
      await remove(id)
    },
  }
}
