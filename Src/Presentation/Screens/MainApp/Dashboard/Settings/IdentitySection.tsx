import { useState } from 'react'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { useTypedSelector } from '@/Core/Store/store'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { PersonRow } from '@/Presentation/Components/Rows/PersonRow'
import { Section, SettingsRow } from '@/Presentation/Components/Rows/SettingsRows'
import { useRefetchOnFocus } from '@/Presentation/Loading/useRefetchOnFocus'
import { useOwnRecord } from '@/Presentation/Profile/useOwnRecord'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { normalizeUsername } from '@/Services/Profiles/changeUsername'
import { parseProfile } from '@/Services/Profiles/profile'
import { ProfileSwitcherSheet } from '../Profile/ProfileSwitcherSheet'
import { UsernameSheet } from './UsernameSheet'

/** Switches the active profile, and opens its details and username for editing. */
export function IdentitySection() {
  const { t } = useTranslation()
  const palette = useDravikTheme()
  const navigation = useAppNavigation()
  const { page, rights } = useActor()
  const person = parseProfile({ ...useTypedSelector(({ user }) => user.user) }, false)
  const username = normalizeUsername((page ? page.username : person.username) ?? '')
  const ownRecord = useOwnRecord()
  useRefetchOnFocus(ownRecord.record.refetch)
  const [open, setOpen] = useState<'switcher' | 'username'>()
  const close = () => setOpen(undefined)
  return (
    <Section title={t('settingsScreen.sections.profileAccount')}>
      <PersonRow
        name={person.name || t('profile.profile')}
        image={person.image}
        isVerified={person.isVerified}
        line={
          page
            ? t('settingsScreen.profile.managing', { name: page.name })
            : t('settingsScreen.profile.personalAccount')
        }
        aside={<Icon name="chevron-down" size={18} color={palette.secondaryContent} />}
        onPress={() => setOpen('switcher')}
      />
      {rights.full_access && (
        <>
          <SettingsRow
            icon="create-outline"
            title={t(`settingsScreen.profile.${page ? 'editPage' : 'editProfile'}`)}
            text={page && t('settingsScreen.profile.pageDetails')}
            onPress={() => navigation.navigate('EditProfileScreen')}
          />
          <SettingsRow
            icon="at"
            title={t(`settingsScreen.profile.${page ? 'pageUsername' : 'username'}`)}
            text={username ? `@${username}` : t('settingsScreen.profile.notSet')}
            onPress={() => setOpen('username')}
          />
        </>
      )}
      <ProfileSwitcherSheet
        visible={open === 'switcher'}
        onClose={close}
        displayName={person.name}
        avatarUri={person.image}
      />
      <UsernameSheet
        visible={open === 'username'}
        ownRecord={ownRecord}
        username={username}
        onClose={close}
      />
    </Section>
  )
}
