import { type ReactElement, useState } from 'react'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { resolveImageUrl } from '@/Core/Network'
import { useTypedSelector } from '@/Core/Store/store'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { ChoiceChips } from '@/Presentation/Components/Choices/ChoiceChips'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { ScreenHeader } from '@/Presentation/Components/Frame/ScreenHeader'
import { FullScreenImageViewer } from '@/Presentation/Components/Pictures/FullScreenImageViewer'
import { useHideTabBarOnFocus } from '@/Presentation/Hooks/useHideTabBarOnFocus'
import { Loaded } from '@/Presentation/Loading/Loaded'
import { isOutdated } from '@/Presentation/Loading/pagedRows'
import { AboutRows } from '@/Presentation/Profile/AboutRows'
import { AllPhotos } from '@/Presentation/Profile/AllPhotos'
import { CoverButtons } from '@/Presentation/Profile/Covers/CoverButtons'
import { CoverPhotoEditorModal } from '@/Presentation/Profile/Covers/CoverPhotoEditorModal'
import { PhotoStrip } from '@/Presentation/Profile/PhotoStrip'
import { ProfileHeaderSkeleton } from '@/Presentation/Profile/ProfileHeaderSkeleton'
import { ProfilePanel } from '@/Presentation/Profile/ProfilePanel'
import { ProfilePostList } from '@/Presentation/Profile/ProfilePostList'
import { shareProfile } from '@/Presentation/Profile/profileLink'
import { useTranslation } from '@/Presentation/Translations/translator'
import { coverFields } from '@/Services/Profiles/covers'
import { cachedOwnProfile, profileCacheKey } from '@/Services/Profiles/ownProfile'
import { type ProfileRecord, parseProfile } from '@/Services/Profiles/profile'
import { collectPhotos } from '@/Services/Profiles/profilePhotos'
import { type PostTab, sortProfilePosts } from '@/Services/Profiles/profilePosts'
import { OwnProfileHead } from './OwnProfileHead'
import { ProfileSettingsMenu } from './ProfileSettingsMenu'
import { ProfileSwitcherSheet } from './ProfileSwitcherSheet'
import { useOwnProfile } from './useOwnProfile'
import { usePictureChange } from './usePictureChange'

const TABS = ['all', 'feels', 'food', 'blood', 'essentials', 'info'] as const
type Tab = (typeof TABS)[number]

/** The profile of the signed-in person, or of the page that they act as. */
export function ProfileScreen() {
  useHideTabBarOnFocus()
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const { page, rights } = useActor()
  const currentUser = useTypedSelector(({ user }) => user.user)
  const userProfile = currentUser && parseProfile({ ...currentUser }, false)
  const [open, setOpen] = useState<'menu' | 'switcher'>()
  const close = () => setOpen(undefined)
  const share = () => {
    const record = cachedOwnProfile({ page })
    if (record) void shareProfile(parseProfile(record, !!page), page ? 'ownPage' : 'ownProfile')
  }
  return (
    <ScreenFrame name="ProfileScreen" background="cards">
      <ProfileContent key={profileCacheKey({ page })} onOpenMenu={() => setOpen('menu')} />
      <ProfileSettingsMenu
        visible={open === 'menu'}
        onClose={close}
        editLabel={t(page ? 'profile.editPage' : 'profile.editProfile')}
        onEditProfile={
          rights.full_access ? () => navigation.navigate('EditProfileScreen') : undefined
        }
        onPageSettings={
          page &&
          (() =>
            navigation.navigate('PageSettingsScreen', { pageId: String(page.page_id ?? page.id) }))
        }
        onShareProfile={share}
        onHelpSupport={() => navigation.navigate('SettingsScreen')}
        onAdManager={() => navigation.navigate('PromoteStack', { screen: 'AdManagerScreen' })}
        onProfileSwitcher={() => setOpen('switcher')}
      />
      <ProfileSwitcherSheet
        visible={open === 'switcher'}
        onClose={close}
        displayName={userProfile?.name}
        avatarUri={userProfile?.image}
      />
    </ScreenFrame>
  )
}

function ProfileContent({ onOpenMenu }: { onOpenMenu(): void }) {
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const [tab, setTab] = useState<Tab>('all')
  const postTab: PostTab = tab === 'info' ? 'all' : tab
  const ownProfile = useOwnProfile(postTab)
  const openFeed = () => navigation.navigate('FeedStack')
  return (
    <Loaded
      record={{ ...ownProfile.record, value: ownProfile.profile }}
      texts={{ failed: t('profile.notLoaded'), none: t('profile.pageNotFound') }}
      placeholder={
        <>
          <ProfileHeaderSkeleton />
          <CoverButtons onBack={openFeed} />
        </>
      }
      wrapNotice={(notice) => (
        <>
          <ScreenHeader
            title={t(ownProfile.owner.isPage ? 'profile.page' : 'profile.profile')}
            onBack={openFeed}
            end={
              // If the page was deleted, the menu lets the person switch to another profile.
              <RoundButton
                icon="ellipsis-horizontal"
                label={t('profile.more')}
                size={48}
                onPress={onOpenMenu}
              />
            }
          />
          {notice}
        </>
      )}
    >
      {(profile, outOfDateLine) => (
        <OwnProfile
          ownProfile={ownProfile}
          profile={profile}
          outOfDateLine={outOfDateLine}
          tab={tab}
          onTab={setTab}
          onOpenMenu={onOpenMenu}
        />
      )}
    </Loaded>
  )
}

interface OwnProfileProps {
  ownProfile: ReturnType<typeof useOwnProfile>
  profile: ProfileRecord
  outOfDateLine?: ReactElement
  tab: Tab
  onTab(tab: Tab): void
  onOpenMenu(): void
}

function OwnProfile({
  ownProfile,
  profile: loadedProfile,
  outOfDateLine,
  tab,
  onTab,
  onOpenMenu,
}: OwnProfileProps) {
  const { t } = useTranslation()
  const { owner, record, posts, refresh, invalidate } = ownProfile
  const pictureChange = usePictureChange(ownProfile, loadedProfile.image)
  const profile = { ...loadedProfile, image: pictureChange.image }
  const [isCoverOpen, setCoverOpen] = useState(false)
  const [areAllPhotosOpen, setAllPhotosOpen] = useState(false)
  const [openPicture, setOpenPicture] = useState<string>()
  const photos = collectPhotos(profile, posts.newest)
  return (
    <>
      <ProfilePostList
        list={posts}
        posts={sortProfilePosts(posts.rows)}
        header={
          <>
            <OwnProfileHead
              profile={profile}
              isSendingPicture={pictureChange.isSending}
              onPicture={setOpenPicture}
              onChangePicture={() => void pictureChange.change()}
              onEditCover={() => setCoverOpen(true)}
              onOpenMenu={onOpenMenu}
            />
            {(tab === 'info' || !isOutdated(posts)) && outOfDateLine}
            <ChoiceChips<Tab>
              isScrollable
              label={t('profile.posts')}
              options={TABS.map((value) => ({ value, text: t(`profile.chips.${value}`) }))}
              chosen={tab}
              onChoose={onTab}
            />
          </>
        }
        hasCover={profile.covers.length > 0}
        instead={
          tab === 'info' ? (
            <>
              <AboutRows
                {...profile}
                emptyText={photos.length ? undefined : t('profile.noInfoYet')}
              />
              <ProfilePanel isFlat>
                <PhotoStrip
                  photos={photos}
                  onAll={() => setAllPhotosOpen(true)}
                  onPhoto={setOpenPicture}
                />
              </ProfilePanel>
            </>
          ) : undefined
        }
        emptyText={t('profile.noPosts.all')}
        onRefresh={refresh}
        onRefetch={invalidate}
      />
      <CoverPhotoEditorModal
        visible={isCoverOpen}
        userId={owner.key}
        targetType={owner.isPage ? 'page' : 'user'}
        initialPhotos={profile.covers}
        onClose={() => setCoverOpen(false)}
        onOptimisticUpdate={(covers) => ownProfile.preview(coverFields(covers))}
        onServerUpdate={ownProfile.applyResponse}
        onRollback={ownProfile.reloadRecord}
        onUpdated={() => void record.invalidate()}
      />
      {areAllPhotosOpen && (
        <AllPhotos author={owner} known={photos} onClose={() => setAllPhotosOpen(false)} />
      )}
      <FullScreenImageViewer
        visible={openPicture !== undefined}
        imageUrl={resolveImageUrl(openPicture)}
        onClose={() => setOpenPicture(undefined)}
      />
    </>
  )
}
