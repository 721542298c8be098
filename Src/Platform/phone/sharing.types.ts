export interface ShareContent {
  title: string
  message: string
  address?: string
}

/** None of these fails visibly. */
export interface Sharing {
  copyText(text: string): Promise<void>
  share(content: ShareContent): Promise<void>
  vibrate(ms: number): void
}
