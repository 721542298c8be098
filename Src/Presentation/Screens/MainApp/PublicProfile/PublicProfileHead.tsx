import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { CoverButtons } from '@/Presentation/Profile/Covers/CoverButtons'
import { CoverPhotoSlider } from '@/Presentation/Profile/Covers/CoverPhotoSlider'
import { DetailsSkeleton } from '@/Presentation/Profile/ProfileHeaderSkeleton'
import {
  Bio,
  Count,
  Counts,
  CountsSkeleton,
  Identity,
  ProfilePanel,
} from '@/Presentation/Profile/ProfilePanel'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { ProfileRecord } from '@/Services/Profiles/profile'
import type { CurrentRelation } from '@/Services/Relations/relations'

/** What the previous screen knows of the person or page: shown until the profile has loaded. */
interface AuthorPreview {
  name?: string
  image?: string | null
  isVerified?: boolean
}

interface PublicProfileHeadProps {
  profile?: ProfileRecord
  preview?: AuthorPreview
  relation: CurrentRelation
  isHidden: boolean
  /** The profile is the viewer's own, or a page of theirs: nothing on it is hidden from them. */
  isOwn: boolean
  onPicture(url: string): void
  onBack(): void
  onShare?(): void
  /** Shown below the bio. */
  children: ReactNode
}

export function PublicProfileHead(props: PublicProfileHeadProps) {
  const { profile, preview, relation, isHidden, isOwn, onPicture, onBack, onShare, children } =
    props
  const { t } = useTranslation()
  return (
    <View>
      <CoverPhotoSlider photos={profile?.covers ?? []} />
      <CoverButtons
        onBack={onBack}
        endButton={
          onShare && { icon: 'share-social-outline', label: t('profile.share'), onPress: onShare }
        }
      />
      <ProfilePanel>
        <Identity
          name={profile?.name || preview?.name || t('profile.user')}
          username={profile?.username}
          image={(profile ?? preview)?.image ?? undefined}
          isVerified={profile?.isVerified ?? preview?.isVerified}
          onPicture={onPicture}
        >
          {!profile && <CountsSkeleton />}
          {profile && !isHidden && (
            <ProfileCounts profile={profile} relation={relation} isOwn={isOwn} />
          )}
        </Identity>
        {profile ? (
          <>
            <Bio text={profile.bio} />
            {children}
          </>
        ) : (
          <DetailsSkeleton />
        )}
      </ProfilePanel>
    </View>
  )
}

const CONNECTION_LISTS = ['followers', 'following', 'friends'] as const
const SINGULAR = { followers: 'follower', following: 'following', friends: 'friend' } as const

interface ProfileCountsProps extends Pick<PublicProfileHeadProps, 'relation' | 'isOwn'> {
  profile: ProfileRecord
}

function ProfileCounts({ profile, relation, isOwn }: ProfileCountsProps) {
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  // The server has no list of a page's followers, so their count is not a button.
  if (profile.isPage) {
    return (
      <Counts>
        <Count
          count={profile.followers}
          label={t(`profile.${profile.followers === 1 ? 'follower' : 'followers'}`)}
        />
      </Counts>
    )
  }
  const isFriend = relation.friendshipStatus === 'friends'
  const canOpen = (list: (typeof CONNECTION_LISTS)[number]) =>
    isOwn || isFriend || (profile.audienceByList[list] !== 'FRIENDS' && !profile.isPrivate)
  return (
    <Counts>
      {CONNECTION_LISTS.filter((list) => isOwn || profile.audienceByList[list] !== 'ONLY_ME').map(
        (list) => (
          <Count
            key={list}
            count={profile[list]}
            label={t(`profile.${profile[list] === 1 ? SINGULAR[list] : list}`)}
            cannotOpen={!canOpen(list)}
            onPress={
              canOpen(list)
                ? () =>
                    navigation.navigate('ConnectionsListScreen', {
                      initialTab: list,
                      userId: profile.key,
                      userName: profile.name,
                    })
                : undefined
            }
          />
        ),
      )}
    </Counts>
  )
}

/** Shown instead of posts that a private profile hides from the viewer. */
export function PrivateNotice({ name }: { name: string }) {
  const { t } = useTranslation()
  return (
    <View style={styles.private}>
      <Icon name="lock-closed-outline" size={40} />
      <CommonTypography fontFamily="Bold" textStyle={styles.centred}>
        {t('profile.private')}
      </CommonTypography>
      <CommonTypography variant="semiRegular" color="secondaryContent" textStyle={styles.centred}>
        {t('profile.privateMessage', { name })}
      </CommonTypography>
    </View>
  )
}

const styles = StyleSheet.create({
  private: { alignItems: 'center', gap: 10, paddingHorizontal: 32, paddingVertical: 48 },
  centred: { textAlign: 'center' },
})
