export interface PushMessage {
  /** With it the system shows the message itself while the app is in the background. */
  notification?: { title?: string; body?: string }
  data: Record<string, string>
}

/** None of these fails; a build without the messaging service's configuration stays silent. */
export interface Push {
  /** The address of this phone; `null`: it gets none. */
  getFcmToken(): Promise<string | null>
  /** The phone gets no messages under its address any more. `false`: it could not be told. */
  dropFcmToken(): Promise<boolean>
  /** The service may give the phone another address at any time. */
  onPushToken(listener: (token: string) => void): () => void
  /** While the app is in front. */
  onPush(listener: (message: PushMessage) => void): () => void
  /** A message that the system showed was pressed and brought the app back. */
  onPushOpened(listener: (message: PushMessage) => void): () => void
  /** The message whose press opened the app's window. Each window asks once, when it is in front. */
  launchPush(): Promise<PushMessage | null>
  /** May run without any screen. Once, before the app is registered. */
  handlePushInBackground(handler: (message: PushMessage) => Promise<void>): void
}
