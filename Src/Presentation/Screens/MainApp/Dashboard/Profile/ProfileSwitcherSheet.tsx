import { StyleSheet, View } from 'react-native'
import { type ActiveProfileSelection, useActiveProfile } from '@/Core/ActiveProfile/ActiveProfile'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { useTypedSelector } from '@/Core/Store/store'
import { Sheet, SheetScroll } from '@/Platform/dialogs/Sheet'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { PersonRow } from '@/Presentation/Components/Rows/PersonRow'
import { SheetRow, SheetTitle } from '@/Presentation/Components/Rows/SheetRow'
import { Loaded } from '@/Presentation/Loading/Loaded'
import { askToLogOut } from '@/Presentation/Profile/askToLogOut'
import { categoryLabel } from '@/Presentation/Profile/pageCategories'
import { useMyPages } from '@/Presentation/Profile/useMyPages'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { toActivePage } from '@/Services/Profiles/ownProfile'

interface ProfileSwitcherSheetProps {
  visible: boolean
  onClose(): void
  /** The person's own name, even while they act as a page. */
  displayName?: string
  avatarUri?: string
  /** The profile shown as selected; by default the one that the person acts as. */
  activeProfile?: ActiveProfileSelection
  onProfileChange?(selection: ActiveProfileSelection): void
}

/** Chooses whom the person acts as: themselves or one of their pages. */
export function ProfileSwitcherSheet({ visible, ...content }: ProfileSwitcherSheetProps) {
  return (
    <Sheet visible={visible} onClose={content.onClose} heights={['70%']} testID="profile-switcher">
      <Content {...content} />
    </Sheet>
  )
}

function Content(props: Omit<ProfileSwitcherSheetProps, 'visible'>) {
  const { onClose, displayName, avatarUri, onProfileChange } = props
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const profileContext = useActiveProfile()
  const { activeProfile = profileContext.activeProfile } = props
  const isVerified = useTypedSelector(({ user }) => user.user?.is_verified)
  const pages = useMyPages()
  const activePageId = activeProfile.type === 'page' ? activeProfile.page.id : undefined
  const selectProfile = (selection: ActiveProfileSelection) => {
    profileContext.setProfile(selection)
    onProfileChange?.(selection)
    onClose()
  }
  const closeThen = (next: () => void) => () => {
    onClose()
    next()
  }
  return (
    <>
      <SheetTitle title={t('profile.switchProfile')} />
      <SheetScroll contentContainerStyle={{ paddingBottom: 16 }}>
        <PersonRow
          name={displayName || t('profile.user')}
          image={avatarUri}
          isVerified={isVerified}
          line={t('profile.personal')}
          end={<SelectionMark isOn={activePageId === undefined} />}
          onPress={() => selectProfile({ type: 'personal' })}
        />
        <Loaded record={pages} hasShortError texts={{ failed: t('profile.pagesNotLoaded') }}>
          {(all) =>
            all.map((page) => (
              <PersonRow
                key={page.id}
                name={page.name}
                image={page.image}
                isVerified={page.is_verified}
                line={categoryLabel(page.category ?? '', t) || t('profile.page')}
                end={<SelectionMark isOn={activePageId === page.id} />}
                onPress={() => selectProfile({ type: 'page', page: toActivePage(page) })}
              />
            ))
          }
        </Loaded>
        <View style={styles.rows}>
          <SheetRow
            icon="add-circle-outline"
            label={t('profile.createPage')}
            hasArrow
            onPress={closeThen(() => navigation.navigate('CreatePageScreen'))}
          />
          <SheetRow
            icon="log-out-outline"
            label={t('profile.logout')}
            isDangerous
            onPress={closeThen(() => void askToLogOut())}
          />
        </View>
      </SheetScroll>
    </>
  )
}

function SelectionMark({ isOn }: { isOn: boolean }) {
  const palette = useDravikTheme()
  return (
    <Icon
      name={isOn ? 'checkmark-circle' : 'ellipse-outline'}
      color={isOn ? palette.primary : palette.secondaryContent}
    />
  )
}

const styles = StyleSheet.create({ rows: { marginTop: 4 } })
