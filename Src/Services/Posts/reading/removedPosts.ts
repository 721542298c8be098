import type { FeedItem } from './records'

const REMOVED = ['REJECTED', 'DELETED', 'HIDDEN']

/** Whether moderators removed the post. Its content is then hidden even from its author. */
export const isRemoved = ({ moderation_status }: Pick<FeedItem, 'moderation_status'>): boolean =>
  REMOVED.includes(moderation_status ?? '')
