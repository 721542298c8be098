import type { ReactNode } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import type { ReactionMode } from '@/Core/Store/userSlice'
import { Picture } from '@/Platform/photos/Picture'
import type { PackagedPicture } from '@/Platform/photos/Picture.types'
import { pressedState } from '@/Platform/touch/pressedState'
import { IC_COMMENT, IC_SHARE } from '@/Presentation/Assets/images'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'

/** Size of the icons. Reaction icons fill their image to the edge, so they get a margin. */
const ICON_SIZE = 28
const ICON_MARGIN = 3

/** Styles of a button in the row, also used by the reaction button. */
export const actionStyles = StyleSheet.create({
  button: { flexDirection: 'row', alignItems: 'center', gap: 4, minHeight: 44, paddingRight: 6 },
  icon: { width: ICON_SIZE, height: ICON_SIZE },
  reaction: {
    width: ICON_SIZE - 2 * ICON_MARGIN,
    height: ICON_SIZE - 2 * ICON_MARGIN,
    margin: ICON_MARGIN,
  },
})

interface PostActionsProps {
  /** The reaction button. */
  children: ReactNode
  side: ReactionMode
  /** Only for a contest entry: it has a vote button instead of the share button. */
  vote?: { voted: boolean; onVote(): void }
  onComment(): void
  onShare(): void
}

/** The row of buttons under a post: react, comment, and share or vote. */
export function PostActions({ children, side, vote, onComment, onShare }: PostActionsProps) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  return (
    <View style={[styles.row, side === 'right' && styles.mirrored]}>
      {children}
      <Action label={t('postCard.comment')} picture={IC_COMMENT} onPress={onComment} />
      {vote ? (
        <Action
          label={t(vote.voted ? 'postCard.voted' : 'postCard.vote')}
          pressed={vote.voted}
          icon={
            <Icon
              name={vote.voted ? 'checkmark-circle' : 'checkmark-circle-outline'}
              size={24}
              style={styles.glyph}
              color={vote.voted ? palette.primary : palette.primaryContent}
            />
          }
          onPress={vote.onVote}
        />
      ) : (
        <Action label={t('postCard.share')} picture={IC_SHARE} onPress={onShare} />
      )}
    </View>
  )
}

interface ActionProps {
  label: string
  picture?: PackagedPicture
  icon?: ReactNode
  pressed?: boolean
  onPress(): void
}

function Action({ label, picture, icon, pressed: isPressed, onPress }: ActionProps) {
  const palette = useDravikTheme()
  return (
    <Pressable
      role="button"
      {...pressedState(isPressed)}
      onPress={onPress}
      style={({ pressed }) => [actionStyles.button, pressed && styles.pressed]}
    >
      {picture ? (
        <Picture
          source={picture}
          tint={palette.primaryContent}
          fit="contain"
          style={actionStyles.icon}
        />
      ) : (
        icon
      )}
      <CommonTypography variant="semiRegular" fontFamily="Medium">
        {label}
      </CommonTypography>
    </Pressable>
  )
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    paddingHorizontal: 12,
  },
  mirrored: { flexDirection: 'row-reverse' },
  pressed: { opacity: 0.7 },
  glyph: { width: ICON_SIZE, textAlign: 'center' },
})
