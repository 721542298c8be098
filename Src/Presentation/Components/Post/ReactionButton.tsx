import { Pressable } from 'react-native'
import type { ReactionMode } from '@/Core/Store/userSlice'
import { Picture } from '@/Platform/Picture'
import { IC_LOVE_OUTLINE, IC_LOVE_REACT } from '@/Presentation/Assets/images'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { CommonTypography } from '../CommonTypography'
import { actionStyles } from './PostActions'

export interface ReactionButtonProps {
  liked: boolean
  /** The viewer's kind; none while they have not reacted. */
  reactionType: string | null
  /** Where the button stands in the row. */
  side: ReactionMode
  onTap(): void
  onChoose(kind: string): void
}

/**
 * Likes with a tap. It stands in the action row as a part of it, so that what it draws over the row
 * can be placed by the row's own edges.
 */
export function ReactionButton({ liked, onTap }: ReactionButtonProps) {
  const palette = useDravikTheme()
  return (
    <Pressable role="button" aria-pressed={liked} onPress={onTap} style={actionStyles.button}>
      <Picture
        source={liked ? IC_LOVE_REACT : IC_LOVE_OUTLINE}
        tint={liked ? undefined : palette.primaryContent}
        fit="contain"
        style={actionStyles.icon}
      />
      <CommonTypography variant="semiRegular" fontFamily="Medium">
        {'Love'}
      </CommonTypography>
    </Pressable>
  )
}
