import { useEffect, useState } from 'react'
import { ScrollView } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useAppNavigation, useRouteParams } from '@/Core/Navigation/routes'
import { storeData } from '@/Core/Storage/storage'
import { changeTheme } from '@/Core/Store/settingsSlice'
import { useAppDispatch, useTypedSelector } from '@/Core/Store/store'
import { type Appearance, updateUser } from '@/Core/Store/userSlice'
import { ScreenFrame } from '@/Presentation/Components/ScreenFrame'
import { useHideTabBarOnFocus } from '@/Presentation/Hooks/useHideTabBarOnFocus'
import { changeLanguage, useTranslation } from '@/Presentation/Translations/translator'
import { useHasAppLock } from '@/Services/AppLock/appLock'
import { askToLogOut } from '../Profile/leave'
import { AppLockFlow } from './AppLockFlow'
import { PasswordSheet } from './PasswordSheet'
import { ChoiceRow, Pill, Section, SettingsRow } from './SettingsRows'

export function SettingsScreen() {
  useHideTabBarOnFocus()
  const { t, language } = useTranslation()
  const { bottom } = useSafeAreaInsets()
  const navigation = useAppNavigation()
  const dispatch = useAppDispatch()
  // The look outlives a sign-out, what the session knows of it does not.
  const theme = useTypedSelector((state) => state.dTheme.theme)
  const appLockEnabled = useHasAppLock()
  const asksForPassword = useRouteParams<'SettingsScreen'>()?.openChangePassword === true
  const [open, setOpen] = useState<'lock' | 'password'>()
  const [isLeaving, setLeaving] = useState(false)
  const close = () => setOpen(undefined)

  useEffect(() => {
    if (!asksForPassword) return
    setOpen('password')
    // Coming back to this screen later must not ask again.
    navigation.setParams({ openChangePassword: undefined })
  }, [asksForPassword, navigation])

  const chooseTheme = (choice: Appearance) => {
    dispatch(changeTheme(choice))
    dispatch(updateUser({ theme: choice }))
    void storeData({ theme: choice }, 'theme')
  }

  return (
    <ScreenFrame name="SettingsScreen" title={t('settingsScreen.title')} ground="cards">
      <ScrollView contentContainerStyle={{ paddingBottom: bottom + 24 }}>
        <Section title={t('settingsScreen.sections.appearance')}>
          <ChoiceRow
            icon="contrast-outline"
            title={t('settingsScreen.appearance.theme')}
            choices={(['light', 'dark', 'system'] as const).map((key) => ({
              key,
              label: t(`settingsScreen.appearance.${key}`),
            }))}
            selected={theme}
            onSelect={chooseTheme}
          />
          <ChoiceRow
            icon="language-outline"
            title={t('settingsScreen.appearance.language')}
            text={t('settingsScreen.appearance.languageSubtitle')}
            choices={[
              { key: 'en', label: t('settingsScreen.appearance.english') },
              { key: 'bn', label: t('settingsScreen.appearance.bangla') },
            ]}
            selected={language}
            onSelect={changeLanguage}
          />
        </Section>

        <Section title={t('settingsScreen.sections.dataPrivacy')}>
          <SettingsRow
            icon="bookmark-outline"
            title={t('saved.title')}
            onPress={() => navigation.navigate('SavedPostsScreen')}
          />
        </Section>

        <Section title={t('settingsScreen.sections.appSecurity')}>
          <SettingsRow
            icon="shield-checkmark-outline"
            title={t('settingsScreen.security.whereLoggedIn')}
            text={t('settingsScreen.security.deviceSubtitle')}
            onPress={() => navigation.navigate('DeviceSecurityScreen')}
          />
          <SettingsRow
            icon="key-outline"
            title={t('settingsScreen.security.changePassword')}
            text={t('settingsScreen.security.changePasswordSubtitle')}
            onPress={() => setOpen('password')}
          />
          <SettingsRow
            icon="lock-closed-outline"
            title={t('settingsScreen.security.appLock')}
            text={t(`settingsScreen.security.${appLockEnabled ? 'appLockOn' : 'appLockOff'}`)}
            end={
              <Pill
                text={t(`settingsScreen.appearance.${appLockEnabled ? 'on' : 'off'}`)}
                isOn={appLockEnabled}
              />
            }
            onPress={() => setOpen('lock')}
          />
        </Section>

        <Section title={t('settingsScreen.sections.login')}>
          <SettingsRow
            icon="log-out-outline"
            title={t(`settingsScreen.session.${isLeaving ? 'loggingOut' : 'logout'}`)}
            isDangerous
            busy={isLeaving}
            end={null}
            onPress={() => void askToLogOut(() => setLeaving(true))}
          />
        </Section>
      </ScrollView>
      {open === 'lock' && <AppLockFlow onClose={close} />}
      <PasswordSheet visible={open === 'password'} onClose={close} />
    </ScreenFrame>
  )
}
