import { createContext, use } from 'react'
import { dLightTheme, type ThemePalette } from './palettes'

/** The current palette, handed down by `LookProvider`: reading it subscribes to nothing. */
export const PaletteContext = createContext<ThemePalette>(dLightTheme)

/** One of the two shared records of `DTheme`, never a copy: safe in dependency lists. */
export function useDravikTheme(): ThemePalette {
  return use(PaletteContext)
}
