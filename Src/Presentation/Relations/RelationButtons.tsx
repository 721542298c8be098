import type { StyleProp, ViewStyle } from 'react-native'
import { SmallButton } from '@/Presentation/Components/Buttons/SmallButton'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { RelationStep } from '@/Services/Relations/changeRelation'
import type { RelationState } from '@/Services/Relations/relation'
import { useRelation, type Who } from '@/Services/Relations/relations'
import { act } from './act'
import { useAsYourself } from './useAsYourself'

interface RelationButtonProps {
  who: Who
  /** The relation in the caller's data: a fallback for what `relations.ts` does not know yet. */
  initialRelation: Partial<RelationState>
  /** Called once the server has confirmed the step. */
  onDone?(step: RelationStep): void
  /** A less prominent button: for list rows, or beside a more important button. */
  isOutline?: boolean
  style?: StyleProp<ViewStyle>
}

/** A "Follow" or "Following" button. Friends count as followed: for them it is disabled. */
export function FollowButton({
  who,
  initialRelation,
  onDone,
  isOutline,
  style,
}: RelationButtonProps) {
  const { t } = useTranslation()
  const relation = useRelation(who, initialRelation)
  const asYourself = useAsYourself()
  const isFriend = relation.friendshipStatus === 'friends'
  const isFollowing = relation.isFollowing || isFriend
  const press = async () => {
    const step = isFollowing ? 'unfollow' : 'follow'
    if (await act(who, step, relation)) onDone?.(step)
  }
  return (
    <SmallButton
      label={t(isFollowing ? 'people.following' : 'people.follow')}
      hint={asYourself}
      isMain={!isFollowing}
      isOutline={isOutline}
      disabled={isFriend}
      onPress={press}
      style={style}
    />
  )
}

const FACES = {
  none: { label: 'people.addFriend', icon: 'person-add-outline', step: 'ask' },
  pending_sent: { label: 'people.requested', icon: 'time-outline', step: 'end' },
  pending_received: { label: 'people.accept', icon: 'checkmark', step: 'accept' },
  friends: { label: 'people.friends', icon: 'people-outline', step: 'end' },
} as const

interface FriendButtonProps extends RelationButtonProps {
  /** The person accepts no friend requests. */
  isClosed?: boolean
  /** The label while the viewer's request is pending; "Requested" by default. */
  requestedLabel?: string
  withIcon?: boolean
  /** For friend suggestions: a request that was sent cannot be taken back there. */
  onlyAsks?: boolean
}

/** A button for the next step: send, cancel or accept a friend request, or unfriend. */
export function FriendButton({
  who,
  initialRelation,
  onDone,
  isClosed = false,
  requestedLabel,
  withIcon = false,
  onlyAsks = false,
  isOutline,
  style,
}: FriendButtonProps) {
  const { t } = useTranslation()
  const relation = useRelation(who, initialRelation)
  const asYourself = useAsYourself()
  const { label, icon, step } = FACES[relation.friendshipStatus]
  const isWaiting = onlyAsks && relation.friendshipStatus === 'pending_sent'
  const isOffer = step === 'ask' || step === 'accept'
  const isRefused = isClosed && step === 'ask'
  const press = async () => {
    if (await act(who, step, relation)) onDone?.(step)
  }
  return (
    <SmallButton
      label={(relation.friendshipStatus === 'pending_sent' && requestedLabel) || t(label)}
      hint={isRefused ? t('people.takesNoRequests') : asYourself}
      icon={withIcon ? icon : undefined}
      isMain={isOffer && !isRefused}
      isOutline={isOutline}
      isBusy={relation.isAsking}
      disabled={isWaiting || isRefused}
      onPress={press}
      style={style}
    />
  )
}

/** Declines a friend request; hidden if none was received. */
export function DeclineButton({
  who,
  initialRelation,
  onDone,
  isOutline = false,
  style,
}: RelationButtonProps) {
  const { t } = useTranslation()
  const relation = useRelation(who, initialRelation)
  const press = async () => {
    if (await act(who, 'end', relation)) onDone?.('end')
  }
  return relation.friendshipStatus === 'pending_received' ? (
    <SmallButton
      label={t(isOutline ? 'people.delete' : 'people.decline')}
      isOutline={isOutline}
      isBusy={relation.isAsking}
      onPress={press}
      style={style}
    />
  ) : null
}
