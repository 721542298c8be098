import { useAppNavigation } from '@/Core/Navigation/routes'
import { SettingsRow } from '@/Presentation/Components/Rows/SettingsRows'
import { useTranslation } from '@/Presentation/Translations/translator'

const LINKS = {
  verification: {
    icon: 'ribbon-outline',
    label: 'settingsScreen.verification.accountVerification',
    screen: 'VerifyAccountScreen',
  },
  profile: {
    icon: 'person-circle-outline',
    label: 'settingsScreen.activity.viewProfile',
    screen: 'ProfileScreen',
  },
  wallet: {
    icon: 'wallet-outline',
    label: 'settingsScreen.creator.socialBalance',
    screen: 'WalletScreen',
  },
  savedPosts: { icon: 'bookmark-outline', label: 'saved.title', screen: 'SavedPostsScreen' },
  privacy: {
    icon: 'eye-off-outline',
    label: 'settingsScreen.privacy.privacySettings',
    screen: 'PrivacyScreen',
  },
  downloadData: {
    icon: 'download-outline',
    label: 'settingsScreen.privacy.downloadMyData',
    screen: 'DownloadDataScreen',
  },
  devices: {
    icon: 'phone-portrait-outline',
    label: 'settingsScreen.security.whereLoggedIn',
    screen: 'DeviceSecurityScreen',
  },
  safety: {
    icon: 'shield-checkmark-outline',
    label: 'settingsScreen.legal.safetyStandards',
    screen: 'SafetyScreen',
  },
  terms: {
    icon: 'document-text-outline',
    label: 'settingsScreen.legal.termsPolicies',
    screen: 'TermsScreen',
  },
  support: {
    icon: 'help-buoy-outline',
    label: 'settingsScreen.support.support',
    screen: 'SupportScreen',
  },
} as const

/** A row that opens another screen, with the same icon and title wherever it is used. */
export function LinkRow({ to, text }: { to: keyof typeof LINKS; text?: string }) {
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const { icon, label, screen } = LINKS[to]
  return (
    <SettingsRow
      icon={icon}
      title={t(label)}
      text={text}
      onPress={() => navigation.navigate(screen)}
    />
  )
}
