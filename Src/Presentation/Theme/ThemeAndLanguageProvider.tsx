import { type ReactNode, useEffect, useMemo } from 'react'
import { useColorScheme, useWindowDimensions } from 'react-native'
import { setFailureTexts } from '@/Core/Network/errors'
import { useTypedSelector } from '@/Core/Store/store'
import { setPlatformTheme } from '@/Platform/look/look'
import { setColourScheme } from '@/Platform/look/systemMode'
import type { TranslateFunction } from '@/Presentation/Translations/keys'
import { translateServerText } from '@/Presentation/Translations/serverSentences'
import { LanguageContext, translator, useLanguage } from '@/Presentation/Translations/translator'
import { DTheme } from './palettes'
import { createSizes, SizeContext } from './sizes'
import { PaletteContext } from './theme'
import { fontStyle } from './typography'

/**
 * Provides the palette, the window's sizes and the language as contexts, so that components need
 * not each subscribe to the store and the window. Needs the store's provider around it.
 */
export function ThemeAndLanguageProvider({ children }: { children: ReactNode }) {
  const themeChoice = useTypedSelector((state) => state.dTheme.theme)
  const systemScheme = useColorScheme()
  const { width, height } = useWindowDimensions()
  // Memoised: a new object would re-render every component that uses a size.
  const sizes = useMemo(() => createSizes(width, height), [width, height])
  const mode = themeChoice === 'system' ? systemScheme : themeChoice
  const palette = mode === 'dark' ? DTheme.dark : DTheme.light
  const language = useLanguage()
  const t = translator.getT('homeScreen', language)
  useThemedPlatform(palette.dark, t)
  useEffect(
    () =>
      setFailureTexts(
        (name) => t(`failures.${name}`),
        (sentence) => translateServerText(sentence, language),
      ),
    [t, language],
  )
  useEffect(() => setColourScheme(themeChoice), [themeChoice])

  return (
    <LanguageContext value={language}>
      <PaletteContext value={palette}>
        <SizeContext value={sizes}>{children}</SizeContext>
      </PaletteContext>
    </LanguageContext>
  )
}

/** Passes the app's theme, fonts and texts to the dialogs, toasts and tools of `Platform`. */
function useThemedPlatform(dark: boolean, t: TranslateFunction<'homeScreen'>) {
  useEffect(() => {
    setPlatformTheme({
      dark,
      fonts: {
        regular: fontStyle('Regular'),
        medium: fontStyle('Medium'),
        bold: fontStyle('Bold'),
      },
      words: {
        ok: t('dialogs.ok'),
        cancel: t('dialogs.cancel'),
        done: t('dialogs.done'),
        confirm: t('dialogs.confirm'),
        back: t('dialogs.back'),
        copy: t('dialogs.copy'),
        copied: t('dialogs.copied'),
        share: t('dialogs.share'),
        crop: t('dialogs.crop'),
        chooseAccount: t('dialogs.chooseAccount'),
        notices: t('dialogs.notices'),
        clearAll: t('dialogs.clearAll'),
        editPhoto: t('dialogs.editPhoto'),
        stickers: t('dialogs.stickers'),
        remove: t('dialogs.remove'),
        start: t('dialogs.start'),
        end: t('dialogs.end'),
        rowFailed: t('dialogs.rowFailed'),
      },
    })
  }, [dark, t])
}
