import type { AnyRecord } from '@/Core/records'

/** Whether the server failed to process the photos or video of a post or story. */
export const hasFailedMedia = ({ media_processing_status: status }: AnyRecord): boolean =>
  /^FAILED/i.test(String(status ?? ''))
