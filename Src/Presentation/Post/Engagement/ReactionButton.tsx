import { useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import type { ReactionMode } from '@/Core/Store/userSlice'
import { vibrate } from '@/Platform/otherApps/sharing'
import { Picture } from '@/Platform/photos/Picture'
import { moveFocus } from '@/Platform/touch/focus'
import { HoldButton } from '@/Platform/touch/HoldButton'
import { measureView } from '@/Platform/touch/place'
import type { Rect } from '@/Platform/touch/place.types'
import { IC_LOVE_OUTLINE } from '@/Presentation/Assets/images'
import {
  SOUND_BOX_DOWN,
  SOUND_BOX_UP,
  SOUND_ICON_CHOOSE,
  SOUND_SHORT_PRESS_LIKE,
} from '@/Presentation/Assets/sounds'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { actionStyles } from '@/Presentation/Post/Card/PostActions'
import { ReactionBurst } from '@/Presentation/Post/Reactions/ReactionBurst'
import { ReactionTray, type ReactionTrayHandle } from '@/Presentation/Post/Reactions/ReactionTray'
import { playReactionSound } from '@/Presentation/Post/Reactions/reactionSounds'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { commentReactions } from '@/Services/Posts/reading/reactions'
import { reactionKind, reactionName, trayOrder } from './reactionKinds'

const LONG_PRESS_MS = 250

/** The order of reactions in the tray. On a post, "love" is always nearest to the button. */
const TRAY_ORDERS = { left: trayOrder, right: trayOrder.toReversed(), comment: commentReactions }

interface ReactionButtonProps {
  liked: boolean
  /** The viewer's reaction; `null` if they have not reacted. */
  reactionType: string | null
  /** "left" or "right" in a post's row of buttons; "comment": the small button under a comment. */
  variant: ReactionMode | 'comment'
  onTap(): void
  onChoose(kind: string): void
}

interface OpenTray {
  button: Rect
  takesFocus: boolean
}

/** The animation of a chosen reaction. `count` restarts it with each choice. */
interface Burst {
  reactionBurstType: string
  count: number
}

/** A tap likes or removes the reaction, a long press opens the tray of all reactions. */
export function ReactionButton({
  liked,
  reactionType,
  variant,
  onTap,
  onChoose,
}: ReactionButtonProps) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const button = useRef<View>(null)
  const tray = useRef<ReactionTrayHandle>(null)
  const [open, setOpen] = useState<OpenTray | undefined>(undefined)
  const [burst, setBurst] = useState<Burst | undefined>(undefined)
  const reaction = reactionKind(reactionType)
  const isSmall = variant === 'comment'

  const openTray = (hasFinger: boolean) => {
    vibrate(50)
    playReactionSound(SOUND_BOX_UP)
    measureView(button.current, (position) => setOpen({ button: position, takesFocus: !hasFinger }))
  }
  const closeTray = () => {
    setOpen(undefined)
    if (open?.takesFocus) moveFocus(button.current)
  }

  return (
    <View>
      <HoldButton
        ref={button}
        isOn={liked}
        onPress={() => {
          onTap()
          playReactionSound(SOUND_SHORT_PRESS_LIKE)
        }}
        holdMs={LONG_PRESS_MS}
        holdLabel={t('reactions.choose')}
        onHold={openTray}
        onSlide={(finger) => tray.current?.moveFinger(finger)}
        onLift={(shouldChoose) => tray.current?.liftFinger(shouldChoose)}
        style={isSmall ? styles.small : actionStyles.button}
      >
        <Picture
          source={liked ? reaction.icon : IC_LOVE_OUTLINE}
          tint={liked ? undefined : isSmall ? palette.secondaryContent : palette.primaryContent}
          fit="contain"
          style={isSmall ? styles.icon : liked ? actionStyles.reaction : actionStyles.icon}
        />
        <CommonTypography
          variant={isSmall ? 'small' : 'semiRegular'}
          fontFamily="Medium"
          color={isSmall ? 'secondaryContent' : undefined}
          textStyle={liked && { color: reaction.colour }}
        >
          {t(`reactions.${liked ? reactionName(reactionType) : isSmall ? 'LIKE' : 'LOVE'}`)}
        </CommonTypography>
      </HoldButton>
      {open && (
        <ReactionTray
          ref={tray}
          {...open}
          reactionTypes={TRAY_ORDERS[variant]}
          onChoose={(kind) => {
            closeTray()
            onChoose(kind)
            setBurst((previous) => ({ reactionBurstType: kind, count: (previous?.count ?? 0) + 1 }))
            vibrate(30)
            playReactionSound(SOUND_ICON_CHOOSE)
          }}
          onClose={() => {
            closeTray()
            playReactionSound(SOUND_BOX_DOWN)
          }}
        />
      )}
      {burst && (
        <ReactionBurst
          key={burst.count}
          kind={burst.reactionBurstType}
          onEnd={() => setBurst(undefined)}
        />
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  small: { flexDirection: 'row', alignItems: 'center', gap: 4, minHeight: 36 },
  icon: { width: 16, height: 16 },
})
