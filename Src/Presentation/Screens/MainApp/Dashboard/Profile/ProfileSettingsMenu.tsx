import { Sheet } from '@/Platform/dialogs/Sheet'
import type { IconName } from '@/Presentation/Components/Pictures/Icon'
import { SheetRow, SheetTitle, useSheetHeight } from '@/Presentation/Components/Rows/SheetRow'
import { useTranslation } from '@/Presentation/Translations/translator'

interface ProfileSettingsMenuProps {
  visible: boolean
  onClose(): void
  /** By default "Edit Profile". */
  editLabel?: string
  onShareProfile(): void
  onHelpSupport(): void
  // Rows without an action are hidden.
  onEditProfile?(): void
  onPageSettings?(): void
  onAdManager?(): void
  onProfileSwitcher?(): void
}

interface MenuRow {
  icon: IconName
  label: string
  /** Shows an arrow: the row opens another screen or sheet. */
  hasArrow?: boolean
  action?(): void
}

/** The "more" menu of one's own profile or page. */
export function ProfileSettingsMenu({ visible, onClose, ...props }: ProfileSettingsMenuProps) {
  const { t } = useTranslation()
  const heightForRows = useSheetHeight()
  const allRows: MenuRow[] = [
    {
      icon: 'create-outline',
      label: props.editLabel ?? t('profile.editProfile'),
      hasArrow: true,
      action: props.onEditProfile,
    },
    {
      icon: 'people-circle-outline',
      label: t('profile.pageSettings'),
      hasArrow: true,
      action: props.onPageSettings,
    },
    { icon: 'share-social-outline', label: t('profile.shareRow'), action: props.onShareProfile },
    {
      icon: 'help-circle-outline',
      label: t('profile.help'),
      hasArrow: true,
      action: props.onHelpSupport,
    },
    {
      icon: 'megaphone-outline',
      label: t('profile.adManager'),
      hasArrow: true,
      action: props.onAdManager,
    },
    {
      icon: 'swap-horizontal-outline',
      label: t('profile.switchProfile'),
      hasArrow: true,
      action: props.onProfileSwitcher,
    },
  ]
  const rows = allRows.filter(({ action }) => action)
  return (
    <Sheet visible={visible} onClose={onClose} heights={[heightForRows(rows.length)]}>
      <SheetTitle title={t('profile.more')} />
      {rows.map(({ action, ...row }) => (
        <SheetRow
          key={row.label}
          {...row}
          onPress={() => {
            onClose()
            action?.()
          }}
        />
      ))}
    </Sheet>
  )
}
