export interface PushMessage {
  /** If present, Android shows the message by itself while the app is in the background. */
  notification?: { title?: string; body?: string }
  data: Record<string, string>
}

/** These functions never reject. Without the messaging service's configuration they do nothing. */
export interface Push {
  /** The token that push messages to this phone are sent to. `null`: none could be obtained. */
  getFcmToken(): Promise<string | null>
  /** Deletes the token, so that no more messages arrive. `false`: that failed. */
  deleteFcmToken(): Promise<boolean>
  /** Called when the service gives the phone a new token, which may happen at any time. */
  onPushToken(listener: (token: string) => void): () => void
  /** Called for messages that arrive while the app is in the foreground. */
  onPush(listener: (message: PushMessage) => void): () => void
  /** Called for a press on a displayed push message if the app's window is already open. */
  onPushOpened(listener: (message: PushMessage) => void): () => void
  /** The message whose press opened the window. Call it once per window, in the foreground. */
  launchPush(): Promise<PushMessage | null>
  /**
   * Handles background messages, even without a screen. Set it once, before the app is registered.
   */
  handlePushInBackground(handler: (message: PushMessage) => Promise<void>): void
}
