import type { PostEarning } from '@/Services/Wallet/earnings'
import type { PostKind } from './PostPicture'

/** A Flick counts as a Flick whatever its media type. */
export function earningKind({ postType, mediaType }: PostEarning): PostKind {
  if (postType?.toUpperCase() === 'FLICK_THE_MOMENT') return 'flick'
  const media = mediaType?.toUpperCase()
  return media === 'VIDEO' ? 'video' : media === 'PHOTO' ? 'photo' : 'post'
}
