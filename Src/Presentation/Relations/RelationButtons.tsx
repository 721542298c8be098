import type { StyleProp, ViewStyle } from 'react-native'
import { SmallButton } from '@/Presentation/Components/Buttons/SmallButton'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { RelationAction } from '@/Services/Relations/changeRelation'
import type { RelationState } from '@/Services/Relations/relation'
import { type RelationTarget, useRelation } from '@/Services/Relations/relations'
import { runRelationStep } from './guardedActions'
import { useAsYourselfText } from './useAsYourselfText'

interface RelationButtonProps {
  who: RelationTarget
  /** The relation in the caller's data: a fallback for what `relations.ts` does not know yet. */
  initialRelation: Partial<RelationState>
  /** Called once the server has confirmed the step. */
  onRelationChange?(step: RelationAction): void
  /**
   * A less prominent button: for list rows, or beside a more important button. `DeclineButton` then
   * says "Delete" instead of "Decline".
   */
  isOutline?: boolean
  style?: StyleProp<ViewStyle>
}

/**
 * A "Follow" or "Following" button. Friends count as followed: for them it is disabled. While
 * acting as a page, a hint says that the person follows as themselves.
 */
export function FollowButton({
  who,
  initialRelation,
  onRelationChange,
  isOutline,
  style,
}: RelationButtonProps) {
  const { t } = useTranslation()
  const relation = useRelation(who, initialRelation)
  const asYourselfText = useAsYourselfText()
  const isFriend = relation.friendshipStatus === 'friends'
  const isFollowing = relation.isFollowing || isFriend
  const press = async () => {
    const step = isFollowing ? 'unfollow' : 'follow'
    if (await runRelationStep(who, step, relation)) onRelationChange?.(step)
  }
  return (
    <SmallButton
      label={t(isFollowing ? 'people.following' : 'people.follow')}
      hint={asYourselfText}
      isMain={!isFollowing}
      isOutline={isOutline}
      disabled={isFriend}
      onPress={press}
      style={style}
    />
  )
}

const BUTTONS = {
  none: { label: 'people.addFriend', icon: 'person-add-outline', step: 'ask' },
  pending_sent: { label: 'people.requested', icon: 'time-outline', step: 'end' },
  pending_received: { label: 'people.accept', icon: 'checkmark', step: 'accept' },
  friends: { label: 'people.friends', icon: 'people-outline', step: 'end' },
} as const

interface FriendButtonProps extends RelationButtonProps {
  /** The person accepts no friend requests. */
  refusesFriendRequests?: boolean
  /** The label while the viewer's request is pending; "Requested" by default. */
  requestedLabel?: string
  withIcon?: boolean
  /** For friend suggestions: a request that was sent cannot be taken back there. */
  cannotCancel?: boolean
}

/**
 * A button for the next step: send, cancel or accept a friend request, or unfriend. While acting as
 * a page, a hint says that the person does this as themselves.
 */
export function FriendButton({
  who,
  initialRelation,
  onRelationChange,
  refusesFriendRequests = false,
  requestedLabel,
  withIcon = false,
  cannotCancel = false,
  isOutline,
  style,
}: FriendButtonProps) {
  const { t } = useTranslation()
  const relation = useRelation(who, initialRelation)
  const asYourselfText = useAsYourselfText()
  const { label, icon, step } = BUTTONS[relation.friendshipStatus]
  const isWaiting = cannotCancel && relation.friendshipStatus === 'pending_sent'
  const isSuggested = step === 'ask' || step === 'accept'
  const isUnavailable = refusesFriendRequests && step === 'ask'
  const press = async () => {
    if (await runRelationStep(who, step, relation)) onRelationChange?.(step)
  }
  return (
    <SmallButton
      label={(relation.friendshipStatus === 'pending_sent' && requestedLabel) || t(label)}
      hint={isUnavailable ? t('people.takesNoRequests') : asYourselfText}
      icon={withIcon ? icon : undefined}
      isMain={isSuggested && !isUnavailable}
      isOutline={isOutline}
      isBusy={relation.isChanging}
      disabled={isWaiting || isUnavailable}
      onPress={press}
      style={style}
    />
  )
}

/** Declines a friend request; hidden if none was received. */
export function DeclineButton({
  who,
  initialRelation,
  onRelationChange,
  isOutline = false,
  style,
}: RelationButtonProps) {
  const { t } = useTranslation()
  const relation = useRelation(who, initialRelation)
  const press = async () => {
    if (await runRelationStep(who, 'end', relation)) onRelationChange?.('end')
  }
  return relation.friendshipStatus === 'pending_received' ? (
    <SmallButton
      label={t(isOutline ? 'people.delete' : 'people.decline')}
      isOutline={isOutline}
      isBusy={relation.isChanging}
      onPress={press}
      style={style}
    />
  ) : null
}
