import { StyleSheet, View } from 'react-native'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { SmallButton } from '@/Presentation/Components/Buttons/SmallButton'
import { CoverButtons } from '@/Presentation/Profile/Covers/CoverButtons'
import { CoverPhotoSlider } from '@/Presentation/Profile/Covers/CoverPhotoSlider'
import {
  ActionRow,
  Bio,
  Count,
  Counts,
  Identity,
  PANEL_OVERLAP,
  ProfilePanel,
} from '@/Presentation/Profile/ProfilePanel'
import { useIsNarrow } from '@/Presentation/Theme/sizes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { ProfileRecord } from '@/Services/Profiles/profile'

interface OwnProfileHeadProps {
  profile: ProfileRecord
  /** A new profile picture is being uploaded. */
  isSendingPicture: boolean
  onPicture(address: string): void
  onChangePicture(): void
  onEditCover(): void
  onOpenMenu(): void
}

export function OwnProfileHead(props: OwnProfileHeadProps) {
  const { profile, isSendingPicture, onPicture, onChangePicture, onEditCover, onOpenMenu } = props
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const isTight = useIsNarrow()
  const buttonStyle = isTight && styles.grows
  const { isPage } = profile
  const hasFullAccess = useActor().rights.full_access
  const openList = (initialTab: string) => () =>
    navigation.navigate('ConnectionsListScreen', { initialTab, userId: profile.key })
  return (
    <View>
      <CoverPhotoSlider photos={profile.covers} />
      <CoverButtons
        onBack={() => navigation.navigate('FeedStack')}
        endButton={{
          icon: 'settings-outline',
          label: t('profile.settings'),
          onPress: () => navigation.navigate('SettingsScreen'),
        }}
      />
      {hasFullAccess && (
        <SmallButton
          label={t('profile.editCover')}
          icon="camera-outline"
          onPress={onEditCover}
          style={styles.cover}
        />
      )}
      <ProfilePanel>
        <Identity
          {...profile}
          name={profile.name || t(isPage ? 'profile.page' : 'profile.profile')}
          onPicture={onPicture}
          isDimmed={isSendingPicture}
          pictureBadge={
            hasFullAccess && (
              <RoundButton
                icon="camera"
                label={t('profile.changePicture')}
                size={32}
                color="on_primary"
                background="primary"
                busy={isSendingPicture}
                onPress={onChangePicture}
                style={[styles.mark, { borderColor: palette.base_100 }]}
              />
            )
          }
        >
          <Counts>
            <Count
              count={profile.followers}
              label={t(`profile.${profile.followers === 1 ? 'follower' : 'followers'}`)}
              onPress={isPage ? undefined : openList('followers')}
            />
            <Count
              count={profile.following}
              label={t('profile.following')}
              onPress={isPage ? undefined : openList('following')}
            />
            {!isPage && (
              <Count
                count={profile.friends}
                label={t(`profile.${profile.friends === 1 ? 'friend' : 'friends'}`)}
                onPress={openList('friends')}
              />
            )}
          </Counts>
        </Identity>
        <Bio text={profile.bio} />
        <ActionRow>
          {hasFullAccess && (
            <SmallButton
              label={t(isPage ? 'profile.editPage' : 'profile.editProfile')}
              isMain
              onPress={() => navigation.navigate('EditProfileScreen')}
              style={isTight ? styles.fullWidth : styles.grows}
            />
          )}
          {isPage ? (
            <SmallButton
              label={t('profile.analytics')}
              style={buttonStyle}
              onPress={() => navigation.navigate('CreatorDashboardScreen')}
            />
          ) : (
            <SmallButton
              label={t('profile.post')}
              style={buttonStyle}
              onPress={() =>
                navigation.navigate('FeedStack', {
                  screen: 'CreatePostStack',
                  params: { screen: 'CreatePostScreen' },
                  initial: false,
                })
              }
            />
          )}
          {hasFullAccess && (
            <SmallButton
              label={t('profile.promote')}
              style={buttonStyle}
              onPress={() => navigation.navigate('PromoteStack', { screen: 'AdManagerScreen' })}
            />
          )}
          <RoundButton
            icon="ellipsis-horizontal"
            label={t('profile.more')}
            size={36}
            background="base_400"
            onPress={onOpenMenu}
            style={styles.more}
          />
        </ActionRow>
      </ProfilePanel>
    </View>
  )
}

const styles = StyleSheet.create({
  cover: {
    position: 'absolute',
    right: 16,
    top: 256 - PANEL_OVERLAP - 72,
    zIndex: 1,
    opacity: 0.92,
  },
  mark: { position: 'absolute', right: -8, bottom: -8, borderWidth: 2 },
  grows: { flexGrow: 1 },
  fullWidth: { flexBasis: '100%' },
  more: { borderRadius: 10 },
})
