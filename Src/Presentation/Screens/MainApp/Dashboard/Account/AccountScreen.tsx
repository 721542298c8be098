import { ScrollView } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { useTypedSelector } from '@/Core/Store/store'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { PersonRow } from '@/Presentation/Components/Rows/PersonRow'
import { Section } from '@/Presentation/Components/Rows/SettingsRows'
import { useHideTabBarOnFocus } from '@/Presentation/Hooks/useHideTabBarOnFocus'
import { useTranslation } from '@/Presentation/Translations/translator'
import { parseProfile } from '@/Services/Profiles/profile'
import { LinkRow } from '../Settings/LinkRow'

/** An overview of the person's account. It has no settings of its own, only links to screens. */
export function AccountScreen() {
  useHideTabBarOnFocus()
  const { t } = useTranslation()
  const { bottom } = useSafeAreaInsets()
  const navigation = useAppNavigation()
  const me = parseProfile({ ...useTypedSelector(({ user }) => user.user) }, false)
  return (
    <ScreenFrame name="AccountScreen" title={t('settingsScreen.account')} background="cards">
      <ScrollView contentContainerStyle={{ paddingBottom: bottom + 24 }}>
        <Section>
          <PersonRow
            name={me.name || t('profile.profile')}
            image={me.image}
            line={me.username && `@${me.username}`}
            end={
              <RoundButton
                icon="pencil"
                label={t('settingsScreen.profile.editProfile')}
                size={44}
                onPress={() => navigation.navigate('EditProfileScreen')}
              />
            }
          />
          <LinkRow to="verification" />
          <LinkRow to="wallet" />
        </Section>
        <Section title={t('settingsScreen.sections.activity')}>
          <LinkRow to="profile" />
        </Section>
        <Section title={t('settingsScreen.sections.dataPrivacy')}>
          <LinkRow to="privacy" />
          <LinkRow to="downloadData" />
        </Section>
        <Section title={t('settingsScreen.sections.safetyLegal')}>
          <LinkRow to="safety" />
          <LinkRow to="terms" />
        </Section>
      </ScrollView>
    </ScreenFrame>
  )
}
