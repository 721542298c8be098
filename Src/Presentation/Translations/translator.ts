import { createContext, use, useSyncExternalStore } from 'react'
import { createListeners } from '@/Platform/listeners'
import { generalStorage, phoneStorage } from '@/Platform/stores/stores'
import { TranslateBengaliAuthOnboarding } from './bn/authOnboardingStack'
import * as TranslateBengaliHomeScreen from './bn/homeScreen'
import { TranslateEnglishAuthOnboarding } from './en/authOnboardingStack'
import * as TranslateEnglishHomeScreen from './en/homeScreen'
import type { Lookup, Tables, Translation, TranslationNamespace } from './keys'
import { lookupIn } from './lookup'

export type Language = 'en' | 'bn'

// Functions, because a table is built when its module is first used: who reads one language does
// not wait for the other.
const tables: Record<Language, { [N in TranslationNamespace]: () => Translation<Tables[N]> }> = {
  en: {
    authOnboardingStack: () => TranslateEnglishAuthOnboarding,
    homeScreen: () => TranslateEnglishHomeScreen,
  },
  bn: {
    authOnboardingStack: () => TranslateBengaliAuthOnboarding,
    homeScreen: () => TranslateBengaliHomeScreen,
  },
}

/** The texts of every screen behind the sign-in. */
const defaultNS = 'homeScreen'

type Lookups = { [N in TranslationNamespace]?: Lookup<N> }

const lookups: Record<Language, Lookups> = { en: {}, bn: {} }

function lookup<N extends TranslationNamespace>(language: Language, namespace: N): Lookup<N> {
  const built: { [M in N]?: Lookup<M> } = lookups[language]
  built[namespace] ??= lookupIn(tables[language][namespace]())
  return built[namespace]
}

const STORED_AS = 'settings.lang'
const listeners = createListeners()
let current = languageAtStart()

/** The phone's store answers at once: the first drawing is in the right language. */
function languageAtStart(): Language {
  try {
    const stored = phoneStorage.get(STORED_AS)
    if (stored) return stored === 'bn' ? 'bn' : 'en'
  } catch (error) {
    console.error('Error reading language', error)
  }
  // Earlier versions kept the choice here.
  generalStorage.get(STORED_AS).then(
    (stored) => stored === 'bn' && changeLanguage('bn'),
    (error) => console.error('Error reading language', error),
  )
  return 'en'
}

/** Shows the app in the language and remembers it; a choice that cannot be stored lasts this run. */
export function changeLanguage(language: Language): void {
  current = language
  listeners.notify()
  try {
    phoneStorage.set(STORED_AS, language)
  } catch (error) {
    console.error('Error changing language', error)
  }
}

/** For code outside screens, which is not told when the language changes. */
export const translator = {
  get language(): Language {
    return current
  },
  texts: <N extends TranslationNamespace = typeof defaultNS>(
    namespace: N = defaultNS as N,
    language = current,
  ): Lookup<N> => lookup(language, namespace),
}

/** For the provider of the context below. */
export function useLanguage(): Language {
  return useSyncExternalStore(listeners.add, () => current)
}

export const LanguageContext = createContext<Language | null>(null)

/** The texts of a screen. `t` is another function in each language, so all that uses it redraws. */
export function useTranslation<N extends TranslationNamespace = typeof defaultNS>(
  namespace: N = defaultNS as N,
): { t: Lookup<N>; language: Language } {
  const language = use(LanguageContext) ?? current
  return { t: lookup(language, namespace), language }
}
