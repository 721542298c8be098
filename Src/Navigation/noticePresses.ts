import { launchNotice, onNoticePress } from '@/Platform/notices/notices'
import type { ShownNotice } from '@/Platform/notices/notices.types'

const SETTLING_MS = 250

async function open({ data }: ShownNotice): Promise<void> {
  if (data.type !== 'LOCAL_UPLOAD_TASK') return
  const { openUploadPlace } = await import('@/Presentation/Uploads/uploadPlace')
  openUploadPlace(data.kind ?? 'post')
}

/** Presses on notices while the app is in front; ends with the returned function. */
export const subscribeToNoticePresses = (): (() => void) => onNoticePress(open)

/** The press that started the app. */
export async function handleLaunchNotices(): Promise<void> {
  const notice = await launchNotice()
  if (notice) setTimeout(() => void open(notice), SETTLING_MS)
}
