import { createContext, use } from 'react'
import { dDarkTheme, dLightTheme, type ThemePalette } from './palettes'

/** The current palette, handed down by `LookProvider`: reading it subscribes to nothing. */
export const PaletteContext = createContext<ThemePalette>(dLightTheme)

/** One of the two shared records of `DTheme`, never a copy: safe in dependency lists. */
export function useDravikTheme(): ThemePalette {
  return use(PaletteContext)
}

export interface AppTheme {
  dark: boolean
  colors: ThemePalette & { secondaryContent: string }
}

const accent = '#0B8EDA'

export const lightTheme: AppTheme = {
  dark: false,
  colors: { ...dLightTheme, accent, secondaryContent: dLightTheme.text5 },
}

export const darkTheme: AppTheme = {
  dark: true,
  colors: { ...dDarkTheme, accent, secondaryContent: dDarkTheme.text3 },
}

export function useAppTheme(): AppTheme {
  return useDravikTheme().dark ? darkTheme : lightTheme
}
