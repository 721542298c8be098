import type { Toast } from '../dialogs/toast.types'

export interface ShareContent {
  title: string
  message: string
  address?: string
}

/** These functions never reject. */
export interface Sharing {
  /** `toast`: shown after copying, unless Android shows a message of its own. */
  copyText(text: string, toast?: Pick<Toast, 'title' | 'message'>): Promise<void>
  share(content: ShareContent): Promise<void>
  vibrate(ms: number): void
}
