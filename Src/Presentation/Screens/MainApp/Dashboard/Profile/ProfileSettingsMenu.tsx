import { useAppNavigation } from '@/Core/Navigation/routes'
import { Sheet } from '@/Platform/dialogs/Sheet'
import type { IconName } from '@/Presentation/Components/Icon'
import { SheetRow, SheetTitle, stopFor } from '@/Presentation/Components/SheetRow'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { useTranslation } from '@/Presentation/Translations/translator'

interface ProfileSettingsMenuProps {
  visible: boolean
  onClose(): void
  /** While acting as a page: its id. */
  pageId?: string
  onShare(): void
  onSwitch(): void
  onLogOut(): void
}

interface MenuRow {
  icon: IconName
  label: string
  hint?: string
  /** Another screen or sheet follows. */
  leadsOn?: boolean
  isDangerous?: boolean
  onPress(): void
}

/** What a person does with their own profile. */
export function ProfileSettingsMenu(props: ProfileSettingsMenuProps) {
  const { visible, onClose, pageId, onShare, onSwitch, onLogOut } = props
  const { t } = useTranslation()
  const { RHeight } = useResponsiveSize()
  const navigation = useAppNavigation()
  const rows: MenuRow[] = [
    {
      icon: 'create-outline',
      label: t(pageId ? 'profile.editPage' : 'profile.editProfile'),
      leadsOn: true,
      onPress: () => navigation.navigate('EditProfileScreen'),
    },
    ...(pageId
      ? [
          {
            icon: 'people-circle-outline' as const,
            label: t('profile.pageSettings'),
            leadsOn: true,
            onPress: () => navigation.navigate('PageSettingsScreen', { pageId }),
          },
        ]
      : []),
    { icon: 'share-social-outline', label: t('profile.shareRow'), onPress: onShare },
    {
      icon: 'help-circle-outline',
      label: t('profile.help'),
      leadsOn: true,
      onPress: () => navigation.navigate('SettingsScreen'),
    },
    {
      icon: 'megaphone-outline',
      label: t('profile.adManager'),
      leadsOn: true,
      onPress: () => navigation.navigate('PromoteStack', { screen: 'AdManagerScreen' }),
    },
    {
      icon: 'swap-horizontal-outline',
      label: t('profile.switchProfile'),
      leadsOn: true,
      onPress: onSwitch,
    },
    { icon: 'log-out-outline', label: t('profile.logout'), isDangerous: true, onPress: onLogOut },
  ]
  return (
    <Sheet visible={visible} onClose={onClose} stops={[stopFor(rows.length, RHeight)]}>
      <SheetTitle title={t('profile.more')} />
      {rows.map(({ onPress, ...row }) => (
        <SheetRow
          key={row.label}
          {...row}
          onPress={() => {
            onClose()
            onPress()
          }}
        />
      ))}
    </Sheet>
  )
}
