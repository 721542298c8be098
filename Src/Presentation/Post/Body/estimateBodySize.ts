import type { ViewStyle } from 'react-native'
import { getBodyKind } from '@/Presentation/Post/Card/postRules'
import type { ResponsiveSize } from '@/Presentation/Theme/sizes'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { normalizeFeedAspectRatio } from './aspectRatio'
import { FLICK_HEIGHT } from './FlickTheMomentPost'
import { photoGrid } from './photoGrid'

/** Estimates the size of a post's body without rendering it; `undefined` if it has no body. */
export function estimateBodySize(
  post: FeedItem,
  { RWidth, OrientationRS }: Pick<ResponsiveSize, 'RWidth' | 'OrientationRS'>,
): ViewStyle | undefined {
  const { postTemplateType: template, images = [] } = post
  switch (getBodyKind(post)) {
    case 'video':
      return {
        aspectRatio: normalizeFeedAspectRatio(post.feelsData?.thumbnailMeta?.aspectRatio),
      }
    case 'flick':
      return { height: FLICK_HEIGHT }
    case 'colour':
      return { minHeight: OrientationRS(250) }
    case 'photos': {
      if (images.length === 1) {
        return { aspectRatio: normalizeFeedAspectRatio(post.primaryMediaMeta?.aspectRatio) }
      }
      const layout = template === 'classic' || template === 'modern' ? template : 'default'
      return { aspectRatio: photoGrid(layout, images.length, RWidth).aspectRatio }
    }
  }
}
