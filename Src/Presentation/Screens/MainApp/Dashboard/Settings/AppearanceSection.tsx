import { setAppearance, setPreference } from '@/Core/Session/preferences'
import { useTypedSelector } from '@/Core/Store/store'
import { ChoiceRow, Section, ToggleRow } from '@/Presentation/Components/Rows/SettingsRows'
import { changeLanguage, useTranslation } from '@/Presentation/Translations/translator'

type Label = 'light' | 'dark' | 'system' | 'circle' | 'portrait' | 'left' | 'right'

/** How the app looks and behaves on this phone. */
export function AppearanceSection() {
  const { t, language } = useTranslation()
  // Not `user.theme`: that one is reset at sign-out, the theme in use is not.
  const theme = useTypedSelector((state) => state.dTheme.theme)
  const autoplay = useTypedSelector(({ user }) => user.autoplayEnabled)
  const storyStyle = useTypedSelector(({ user }) => user.storyStyle)
  const reactionMode = useTypedSelector(({ user }) => user.reactionMode)
  const withLabels = <Key extends Label>(keys: readonly Key[]) =>
    keys.map((key) => ({ key, label: t(`settingsScreen.appearance.${key as Label}`) }))
  return (
    <Section title={t('settingsScreen.sections.appearance')}>
      <ChoiceRow
        icon="contrast-outline"
        title={t('settingsScreen.appearance.theme')}
        choices={withLabels(['light', 'dark', 'system'])}
        selected={theme}
        onSelect={setAppearance}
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
      <ToggleRow
        icon="play-circle-outline"
        title={t('settingsScreen.appearance.autoplayVideos')}
        text={t(`settingsScreen.appearance.${autoplay ? 'on' : 'off'}`)}
        value={autoplay}
        onChange={(isOn) => setPreference('autoplayEnabled', isOn)}
      />
      <ChoiceRow
        icon="albums-outline"
        title={t('settingsScreen.appearance.storyStyle')}
        choices={withLabels(['circle', 'portrait'])}
        selected={storyStyle}
        onSelect={(style) => setPreference('storyStyle', style)}
      />
      <ChoiceRow
        icon="happy-outline"
        title={t('settingsScreen.appearance.feedReactionPosition')}
        choices={withLabels(['left', 'right'])}
        selected={reactionMode}
        onSelect={(side) => setPreference('reactionMode', side)}
      />
    </Section>
  )
}
