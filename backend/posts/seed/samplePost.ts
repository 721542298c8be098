import type { ClipName, PhotoName } from '../../media/catalogue'
import type { Post } from '../post'

/** A short description of a sample post, from which `seedPosts` creates it. */
export type SamplePost = {
  /** The `post_id`, by which other sample data and tests refer to it. */
  key: string
  /** `id` of a person, or "page:" and the `id` of a page. */
  by: number | `page:${number}`
  /** How old it is when the sample data is created, in minutes. */
  minutesAgo: number
  text?: string
  photos?: PhotoName[]
  /** Its video. "hill-clouds" is streamed as a playlist. */
  clip?: ClipName | 'hill-clouds'
  /** Background colour, for white text. */
  background?: string
  /** The slug of a category. */
  categorySlug?: string
  /** Number of reactions by sample people. `otherLikes`: further ones that are only counted. */
  likes?: number
  otherLikes?: number
  shares?: number
  views?: number
  /** The key of the post that this one shares. */
  sharedKey?: string
  /** In how many days a request ends. */
  endsInDays?: number
} & Partial<
  Pick<
    Post,
    | 'type'
    | 'layout'
    | 'visibility'
    | 'is_pinned'
    | 'is_18_plus'
    | 'moderation_status'
    | 'content_removal_reason'
    | 'categoryMetadata'
    | 'blood_request'
    | 'product_request'
    | 'contest'
    | 'otherVotes'
    | 'music'
  >
>

export const hours = (count: number) => count * 60
export const days = (count: number) => count * 24 * 60
