import type { AnyRecord } from '@/Core/records'

/** The server could make nothing of the photos or the video of a post or story. */
export const hasUnfitMedia = ({ media_processing_status: status }: AnyRecord): boolean =>
  /^FAILED/i.test(String(status ?? ''))
