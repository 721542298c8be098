import type { ClipName, PhotoName } from '../../media/catalogue'
import type { Post } from '../post'

/** A post of the sample world as it is written down: who, when, what. */
export type Sketch = {
  /** The text id, which other seeds and tests may rely on. */
  key: string
  /** A person's number, or "page:" and that of a page. */
  by: number | `page:${number}`
  /** Minutes before the start of the world. */
  ago: number
  text?: string
  photos?: PhotoName[]
  /** A film, or the one that comes in parts. */
  clip?: ClipName | 'hill-clouds'
  /** White text on a coloured ground. */
  ground?: string
  /** The slug of a category. */
  about?: string
  /** How many people of this world react, and how many others do. */
  likes?: number
  others?: number
  shares?: number
  views?: number
  /** The key of the post that this one shares. */
  sharing?: string
  /** In how many days a request ends. */
  endsIn?: number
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
