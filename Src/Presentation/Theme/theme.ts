import { createContext, use } from 'react'
import { dLightTheme, type ThemePalette } from './palettes'

/**
 * The current palette, set by `ThemeAndLanguageProvider`. The Dodar, camera and clip preview
 * screens always set the dark one.
 */
export const PaletteContext = createContext<ThemePalette>(dLightTheme)

/** Always one of the two objects in `DTheme`, never a copy: safe in dependency arrays. */
export function useDravikTheme(): ThemePalette {
  return use(PaletteContext)
}
