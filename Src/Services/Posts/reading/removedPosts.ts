import type { FeedItem } from './records'

const REMOVED = ['REJECTED', 'DELETED', 'HIDDEN']

/** By the staff: nobody sees any more what it said. */
export const isRemoved = ({ moderation_status }: Pick<FeedItem, 'moderation_status'>): boolean =>
  REMOVED.includes(moderation_status ?? '')
