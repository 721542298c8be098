import { useAppNavigation } from '@/Core/Navigation/routes'
import { showToast } from '@/Platform/dialogs/toast'
import { ActionRow } from '@/Presentation/Profile/ProfilePanel'
import { isSignedIn } from '@/Presentation/Relations/act'
import { DeclineButton, FollowButton, FriendButton } from '@/Presentation/Relations/RelationButtons'
import { SmallButton } from '@/Presentation/Relations/SmallButton'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { Profile } from '@/Services/Profiles/profile'
import type { PublicProfile } from './usePublicProfile'

interface ProfileActionsProps extends Pick<PublicProfile, 'who' | 'told' | 'relation'> {
  profile: Profile
  /** Pages follow and write, but have no friends. */
  isActingAsPage: boolean
  onDone(): void
}

/** What the viewer can do with the person or page. */
export function ProfileActions(props: ProfileActionsProps) {
  const { profile, who, told, relation, isActingAsPage, onDone } = props
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const { isPage } = profile
  const shared = { who, told, onDone }
  const isFriend = relation.friendship === 'friends'
  const mayBefriend =
    !isPage && !isActingAsPage && (profile.takesFriendRequests || relation.friendship !== 'none')

  const write = async () => {
    const peerUserId = isPage ? profile.ownerKey : profile.key
    if (!peerUserId || !(await isSignedIn())) return
    if (profile.takesMessagesFrom === 'NO_ONE') {
      showToast({
        title: t('people.messagesClosed'),
        message: t('people.messagesClosedMessage'),
        preset: 'error',
      })
      return
    }
    navigation.navigate('MessageStack', {
      screen: 'MessageScreen',
      params: {
        peerUserId,
        targetPageId: isPage ? profile.key : undefined,
        preferInbox: isPage,
        peerName: profile.name,
        peerImage: profile.image,
        peerUsername: profile.username,
        peerVerified: profile.isVerified,
        friendshipStatus: relation.friendship,
        allowMessagesFrom: profile.takesMessagesFrom,
      },
    })
  }

  return (
    <ActionRow>
      {mayBefriend && <FriendButton {...shared} withIcon />}
      {mayBefriend && <DeclineButton {...shared} />}
      {(isPage || !isFriend) && <FollowButton {...shared} />}
      <SmallButton label={t('people.message')} icon="chatbubble-outline" onPress={write} />
    </ActionRow>
  )
}
