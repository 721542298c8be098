import type { ShownNotice } from './notices.types'

/** What the system is told: `asService` holds the app awake under this id. */
interface ServiceSteps {
  show(notice: ShownNotice, asService: boolean): Promise<void>
  remove(id: string): Promise<void>
  start(): void
  end(): Promise<void>
}

/**
 * The system keeps an app awake for one notice only, shows no second one of that kind, and takes the
 * notice away when the work ends. So one place in the tray holds the app awake; the notices that want
 * it take turns in that place, and a finished one is shown outside it.
 */
export function noticeService({ show, remove, start, end }: ServiceSteps) {
  const awake = new Map<string, ShownNotice>()
  let holder: string | undefined

  const leave = async (id: string) => {
    if (!awake.delete(id) || holder !== id) return
    const [next] = awake.values()
    holder = next?.id
    if (!next) return end()
    await remove(next.id)
    await show(next, true)
  }

  return {
    async show(notice: ShownNotice): Promise<void> {
      if (!notice.keepsAppRunning) {
        // First: a closed app may be gone as soon as nothing holds it.
        return show(notice, false).finally(() => leave(notice.id))
      }
      awake.set(notice.id, notice)
      if (holder) return show(notice, holder === notice.id)
      holder = notice.id
      start()
      await show(notice, true)
      // What it said when it had failed still lies outside that place.
      await remove(notice.id)
    },
    async remove(id: string): Promise<void> {
      await leave(id)
      await remove(id)
    },
  }
}
