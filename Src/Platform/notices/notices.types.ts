export interface Channel {
  id: string
  /** What the phone's settings call it. */
  name: string
  /** high: with a sound, and over what the person is doing. low: silent. */
  importance: 'low' | 'high'
  vibration: boolean
  lights: boolean
}

export interface Notice {
  /** A notice of the same id takes the place of the former one. */
  id?: string
  title: string
  body: string
  /** Comes back with the press. */
  data: Record<string, string>
  channel: string
  /** From 0 to 1; busy: how far it is cannot be told. */
  progress?: number | 'busy'
  /** The person cannot wipe it away. */
  ongoing?: boolean
  /** Later changes of the same notice make no sound. */
  alertOnce?: boolean
  /** `true` when absent. */
  removeOnPress?: boolean
  /**
   * Lets the app work on in the background until the last such notice is gone, also where the person
   * allowed no notices. The first has to come while the app is in front.
   */
  keepsAppRunning?: boolean
}

/** A notice that was shown or pressed. */
export type ShownNotice = Notice & { id: string }

/** None of these fails visibly. */
export interface Notices {
  /** `false`: it may be tried again. */
  createChannel(channel: Channel): Promise<boolean>
  /** `false`: the person or the system shows no notices of this app. */
  showNotice(notice: Notice): Promise<boolean>
  removeNotice(id: string): Promise<void>
  /** Also what the system shows by itself, such as push messages. */
  removeAllNotices(): Promise<void>
  shownNotices(): Promise<ShownNotice[]>
  /** While the app is in front or comes back by the press. */
  onNoticePress(listener: (notice: ShownNotice) => void): () => void
  /** Presses while no screen exists. Once, before the app is registered. */
  handleNoticesInBackground(handler: (notice: ShownNotice) => Promise<void>): void
  /** The one whose press started the app. Each window asks once. */
  launchNotice(): Promise<ShownNotice | null>
}
