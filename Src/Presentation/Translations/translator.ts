import { createContext, use, useSyncExternalStore } from 'react'
import { createListeners } from '@/Platform/listeners'
import { generalStorage, phoneStorage } from '@/Platform/stores/stores'
import { TranslateBengaliAuthOnboarding } from './bn/authOnboardingStack'
import * as TranslateBengaliHomeScreen from './bn/homeScreen'
import { TranslateEnglishAuthOnboarding } from './en/authOnboardingStack'
import * as TranslateEnglishHomeScreen from './en/homeScreen'
import type { Tables, TranslateFunction, Translation, TranslationNamespace } from './keys'
import { createTranslateFunction } from './lookup'

export type Language = 'en' | 'bn'

// Functions, so that only the current language is loaded: a module loads when it is first used.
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

/** All texts except those for signing in and setting up a profile. */
const defaultNS = 'homeScreen'

type TranslateFunctions = { [N in TranslationNamespace]?: TranslateFunction<N> }

const translateFunctions: Record<Language, TranslateFunctions> = { en: {}, bn: {} }

function translateFunctionFor<N extends TranslationNamespace>(
  language: Language,
  namespace: N,
): TranslateFunction<N> {
  const cached: { [M in N]?: TranslateFunction<M> } = translateFunctions[language]
  cached[namespace] ??= createTranslateFunction(tables[language][namespace]())
  return cached[namespace]
}

const STORAGE_KEY = 'settings.lang'
const listeners = createListeners()
let current = readLanguage()

/** Reads the stored language synchronously, so that the first render is in the right one. */
function readLanguage(): Language {
  try {
    const stored = phoneStorage.get(STORAGE_KEY)
    if (stored) return stored === 'bn' ? 'bn' : 'en'
  } catch (error) {
    console.error('Error reading language', error)
  }
  // Earlier versions of the app stored the language here.
  generalStorage.get(STORAGE_KEY).then(
    (stored) => stored === 'bn' && changeLanguage('bn'),
    (error) => console.error('Error reading language', error),
  )
  return 'en'
}

/** Changes and stores the app's language. If storing fails, the change is lost on restart. */
export function changeLanguage(language: Language): void {
  current = language
  listeners.notify()
  try {
    phoneStorage.set(STORAGE_KEY, language)
  } catch (error) {
    console.error('Error changing language', error)
  }
}

/** For code outside React components: nothing updates by itself when the language changes. */
export const translator = {
  get language(): Language {
    return current
  },
  getT: <N extends TranslationNamespace = typeof defaultNS>(
    namespace: N = defaultNS as N,
    language = current,
  ): TranslateFunction<N> => translateFunctionFor(language, namespace),
}

/** The current language, for the provider of `LanguageContext`. */
export function useLanguage(): Language {
  return useSyncExternalStore(listeners.add, () => current)
}

export const LanguageContext = createContext<Language | null>(null)

/** The texts for a component. Each language has its own `t`, so effects that depend on it rerun. */
export function useTranslation<N extends TranslationNamespace = typeof defaultNS>(
  namespace: N = defaultNS as N,
): { t: TranslateFunction<N>; language: Language } {
  const language = use(LanguageContext) ?? current
  return { t: translateFunctionFor(language, namespace), language }
}
