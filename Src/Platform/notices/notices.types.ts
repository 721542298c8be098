export interface Channel {
  id: string
  /** The channel's name in the phone's settings. */
  name: string
  /** high: with a sound, and shown over other apps. low: silent. */
  importance: 'low' | 'high'
  vibration: boolean
  lights: boolean
}

export interface Notice {
  /** A notification replaces the one with the same id. */
  id?: string
  title: string
  body: string
  /** Returned when the notification is pressed. */
  data: Record<string, string>
  channel: string
  /** From 0 to 1. busy: the progress is unknown. */
  progress?: number | 'busy'
  /** Stays in the tray when the user clears all notifications. */
  ongoing?: boolean
  /** Updates of the same notification make no sound. */
  alertOnce?: boolean
  /** Default: `true`. */
  removeOnPress?: boolean
  /**
   * Keeps the app running in the background until the app removes or replaces the last such
   * notification. Works even if the user has not allowed notifications. Show the first one while
   * the app is in the foreground: newer Android versions refuse it in the background.
   */
  keepsAppRunning?: boolean
}

export type ShownNotice = Notice & { id: string }

/** These functions never reject. */
export interface Notices {
  /** `false`: it failed and may be retried. */
  createChannel(channel: Channel): Promise<boolean>
  /** `false`: the notification could not be shown. */
  showNotice(notice: Notice): Promise<boolean>
  removeNotice(id: string): Promise<void>
  /** Also removes those that Android shows by itself, such as push messages. */
  removeAllNotices(): Promise<void>
  getShownNotices(): Promise<ShownNotice[]>
  /** Called for a press while the app is in the foreground, or one that brings it there. */
  onNoticePress(listener: (notice: ShownNotice) => void): () => void
  /** Handles presses while `onNoticePress` has no listener. Set it before the app is registered. */
  handleNoticesInBackground(handler: (notice: ShownNotice) => Promise<void>): void
  /** The notification whose press started the app. On phones only the first call returns it. */
  launchNotice(): Promise<ShownNotice | null>
}
