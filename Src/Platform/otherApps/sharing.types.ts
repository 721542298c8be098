import type { Toast } from '../dialogs/toast.types'

export interface ShareContent {
  title: string
  message: string
  address?: string
}

/** None of these fails visibly. */
export interface Sharing {
  /** `told` is what the person then reads, unless their phone says so by itself. */
  copyText(text: string, toast?: Pick<Toast, 'title' | 'message'>): Promise<void>
  share(content: ShareContent): Promise<void>
  vibrate(ms: number): void
}
