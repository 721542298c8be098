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
  /** How the caller's own record says that the viewer stands to them, as far as it does. */
  initialRelation: Partial<RelationState>
  /** After the server has agreed. */
  onDone?(step: RelationStep): void
  /** One of many rows, or beside what matters more. */
  isOutline?: boolean
  style?: StyleProp<ViewStyle>
}

/** "Follow" or "Following". Friends follow each other, so there it only says so. */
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
  /** The person takes no requests. */
  isClosed?: boolean
  /** Says what a press does once the viewer has asked; "Requested" when absent. */
  requestedLabel?: string
  withIcon?: boolean
  /** Beside people who are only suggested: a request is not taken back there. */
  onlyAsks?: boolean
}

/** The next step of a friendship: ask, take back, accept, or end it. */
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

/** Turns a received request down; nothing when there is none. */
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
