import type { FeedItem } from '@/Services/Posts/reading/records'

const TYPES_BY_PHOTO_COUNT = ['text', 'image-single', 'image-double', 'image-triple', 'image-quad']

/** Aspect ratios beyond which a picture makes the card clearly taller or flatter. */
const PORTRAIT = 0.95
const LANDSCAPE = 1.2

function shapeSuffix(ratio?: number): string {
  if (typeof ratio !== 'number') return ''
  if (ratio < PORTRAIT) return '-portrait'
  return ratio > LANDSCAPE ? '-landscape' : ''
}

/** Groups posts with about equally tall cards. In browsers, the list estimates heights by group. */
export function getProfileItemType(post: FeedItem): string {
  const { postTemplateType: template, feelsData, images = [], originalPost } = post
  if (template === 'feels') return `post-feels${shapeSuffix(feelsData?.thumbnailMeta?.aspectRatio)}`
  if (template === 'flick') return 'post-flick'
  if (template === 'backgroundPost') return 'post-background'
  if (originalPost) return 'post-shared'
  const type = `post-${TYPES_BY_PHOTO_COUNT[images.length] ?? 'image-grid'}`
  return images.length === 1 ? type + shapeSuffix(post.primaryMediaMeta?.aspectRatio) : type
}
