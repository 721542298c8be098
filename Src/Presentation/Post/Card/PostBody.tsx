import { useState } from 'react'
import { FeelsPost } from '@/Presentation/Post/Body/FeelsPost'
import { FlickTheMomentPost } from '@/Presentation/Post/Body/FlickTheMomentPost'
import { HeartBurst } from '@/Presentation/Post/Body/HeartBurst'
import { ClassicPost, DefaultPost, ModernPost } from '@/Presentation/Post/Body/PhotoLayouts'
import { PreviewBackgroundPost } from '@/Presentation/Post/Body/PreviewBackgroundPost'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { getBodyKind } from './postRules'

interface PostBodyProps {
  post: FeedItem
  isLiked: boolean
  showFullSingleImage?: boolean
  showFullText?: boolean
  onOpenImage?(url: string): void
  onOpenVideo?(): void
  onDoubleTapLike?(): void
  /** The video has played long enough to count as seen. */
  onRecordView?(): void
  onWatchTime?(seconds: number): void
}

/**
 * The photos, video or coloured text of a post. A double tap on a video likes the post, or takes
 * the like back.
 */
export function PostBody(props: PostBodyProps) {
  const { isLiked, onDoubleTapLike } = props
  const [showsHeart, setShowsHeart] = useState(false)
  const like = () => {
    if (!isLiked) setShowsHeart(true)
    onDoubleTapLike?.()
  }
  return (
    <>
      <Layout {...props} onDoubleTapLike={onDoubleTapLike && like} />
      {showsHeart && <HeartBurst onEnd={() => setShowsHeart(false)} />}
    </>
  )
}

function Layout({
  post,
  showFullSingleImage,
  showFullText,
  onOpenImage,
  onOpenVideo,
  onDoubleTapLike,
  onRecordView,
  onWatchTime,
}: PostBodyProps) {
  const { postTemplateType: template, images = [], feelsData, backgroundPostData } = post
  const kind = getBodyKind(post)
  if (kind === 'colour') {
    return (
      <PreviewBackgroundPost
        caption={post.postDetails}
        isInitiallyExpanded={showFullText}
        {...backgroundPostData}
      />
    )
  }
  if (kind === 'flick') {
    return <FlickTheMomentPost data={post.flickData} />
  }
  if (kind === 'video' && feelsData) {
    return (
      <FeelsPost
        data={feelsData}
        postId={post.id}
        onOpenFullFeels={onOpenVideo}
        onDoubleTapLike={onDoubleTapLike}
        onRecordView={onRecordView}
        onWatchTime={onWatchTime}
      />
    )
  }
  if (kind !== 'photos') return null
  const photos = { images, onImagePress: onOpenImage }
  // A single photo always gets the default layout: the others are made for several.
  if (images.length > 1 && template === 'modern') return <ModernPost {...photos} />
  if (images.length > 1 && template === 'classic') return <ClassicPost {...photos} />
  return (
    <DefaultPost
      {...photos}
      showFullSingleImage={showFullSingleImage}
      primaryAspectRatio={post.primaryMediaMeta?.aspectRatio}
    />
  )
}
