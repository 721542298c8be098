import { Picture } from '@/Platform/Picture'
import type { FeedItem } from '@/Services/Posts/records'

export interface PostBodyProps {
  post: FeedItem
  showFullSingleImage?: boolean
  onOpenImage?(address: string): void
  onDoubleTapLike?(): void
  /** The video has played long enough to count as seen. */
  onRecordView?(): void
  onWatchTime?(seconds: number): void
}

export function PostBody({ post }: PostBodyProps) {
  const picture = post.images?.[0] ?? post.feelsData?.videoThumbnail ?? post.flickData?.frontImage
  if (!picture) return null
  return <Picture source={picture} style={{ width: '100%', aspectRatio: 4 / 3 }} />
}
