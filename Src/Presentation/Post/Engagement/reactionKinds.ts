import type { PackagedPicture } from '@/Platform/photos/Picture.types'
import {
  GIF_ANGRY_REACT,
  GIF_CARE_REACT,
  GIF_CRYING_REACT,
  GIF_LAUGHING_REACT,
  GIF_LIKE_REACT,
  GIF_LOVE_REACT,
  GIF_WOW_REACT,
  IC_ANGRY_REACT,
  IC_CARE_REACT,
  IC_HAHA_REACT,
  IC_LIKE_REACT,
  IC_LOVE_REACT,
  IC_SAD_REACT,
  IC_WOW_REACT,
} from '@/Presentation/Assets/images'
import type { ReactionType } from '@/Services/Posts/reading/records'
import type { ReactionState } from './engagement'

interface ReactionKind {
  colour: string
  animation: PackagedPicture
  icon: PackagedPicture
}

/** The colours and icons of all reactions, in the order of the tray of posts. */
export const reactionKinds: Record<ReactionType, ReactionKind> = {
  LOVE: { colour: '#F44236', animation: GIF_LOVE_REACT, icon: IC_LOVE_REACT },
  LIKE: { colour: '#ff4e8c', animation: GIF_LIKE_REACT, icon: IC_LIKE_REACT },
  CARE: { colour: '#F7B928', animation: GIF_CARE_REACT, icon: IC_CARE_REACT },
  HAHA: { colour: '#F7B928', animation: GIF_LAUGHING_REACT, icon: IC_HAHA_REACT },
  WOW: { colour: '#F7B928', animation: GIF_WOW_REACT, icon: IC_WOW_REACT },
  SAD: { colour: '#F7B928', animation: GIF_CRYING_REACT, icon: IC_SAD_REACT },
  ANGRY: { colour: '#E9710F', animation: GIF_ANGRY_REACT, icon: IC_ANGRY_REACT },
}

export const trayOrder: readonly ReactionType[] = Object.keys(reactionKinds) as ReactionType[]

/** The colour and icons of a reaction. One that this version does not know is shown as "love". */
export const reactionKind = (type: string | null): ReactionKind =>
  reactionKinds[type as ReactionType] ?? reactionKinds.LOVE

/** The translation key of the reaction's name, below `reactions`. */
export const reactionName = (type: string | null): ReactionType =>
  type && type in reactionKinds ? (type as ReactionType) : 'LOVE'

const MAX_SHOWN = 3

/**
 * The types of the most frequent reactions. Counts the viewer's own even if `reactionCounts` lacks
 * it.
 */
export function topReactionIcons(
  { liked, likeCount, reactionType, reactionCounts }: ReactionState,
  order = trayOrder,
): string[] {
  const counts = new Map(reactionCounts.map(({ type, count }) => [type.toUpperCase(), count]))
  if (liked && reactionType && !counts.get(reactionType)) counts.set(reactionType, 1)
  const topTypes = [...counts]
    .filter(([, count]) => count > 0)
    .sort(
      ([a, aCount], [b, bCount]) =>
        bCount - aCount || order.indexOf(a as ReactionType) - order.indexOf(b as ReactionType),
    )
    .map(([type]) => type)
  // If only the total is known, show a heart.
  return topTypes.length || likeCount <= 0 ? topTypes.slice(0, MAX_SHOWN) : ['LOVE']
}
