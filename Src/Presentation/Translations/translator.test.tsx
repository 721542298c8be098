import { act, render, screen } from '@testing-library/react'
import { Text } from 'react-native'
import { phoneStorage } from '@/Platform/stores/stores'
import { TranslateBengaliAuthOnboarding } from './bn/authOnboardingStack'
import * as TranslateBengaliHomeScreen from './bn/homeScreen'
import { TranslateEnglishAuthOnboarding } from './en/authOnboardingStack'
import * as TranslateEnglishHomeScreen from './en/homeScreen'
import {
  changeLanguage,
  LanguageContext,
  translator,
  useLanguage,
  useTranslation,
} from './translator'

/** The placeholders in each text of a table, by the text's key. */
function listPlaceholders(table: object, path = ''): Record<string, string[]> {
  const rows = Object.entries(table).map(([name, row]) =>
    typeof row === 'string'
      ? { [path + name]: [...new Set(row.match(/{{\w+}}/g))].sort() }
      : listPlaceholders(row, `${path}${name}.`),
  )
  return Object.assign({}, ...rows)
}

test.each([
  [TranslateEnglishAuthOnboarding, TranslateBengaliAuthOnboarding],
  [TranslateEnglishHomeScreen, TranslateBengaliHomeScreen],
])('both languages have the same keys and ask for the same values', (english, bengali) => {
  expect(listPlaceholders(bengali)).toEqual(listPlaceholders(english))
})

test('values go into a text as they are, and the count chooses the row', () => {
  const t = translator.getT()
  expect(t('createPost.specialPost.daysAgo', { count: 1 })).toBe('1 day ago')
  expect(t('createPost.specialPost.daysAgo', { count: 0 })).toBe('0 days ago')
  expect(t('notificationScreen.daysAgo', { count: 3 })).toBe('3d ago')
  expect(t('notificationScreen.messages.pageAccessInvite', { pageName: '<b>$& & Co</b>' })).toBe(
    'invited you to manage <b>$& & Co</b>.',
  )
})

function Title() {
  return <Text>{useTranslation().t('settingsScreen.title')}</Text>
}

function App() {
  return (
    <LanguageContext value={useLanguage()}>
      <Title />
    </LanguageContext>
  )
}

test('a change of language redraws the open screen and is remembered', () => {
  render(<App />)
  expect(screen.getByText('Settings')).toBeTruthy()

  act(() => changeLanguage('bn'))

  expect(screen.getByText('সেটিংস')).toBeTruthy()
  expect(phoneStorage.get('settings.lang')).toBe('bn')
})
