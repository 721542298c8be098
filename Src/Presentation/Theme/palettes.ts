/** A red for icons, in both themes. */
export const DANGER = '#E53935'

/**
 * Every colour is "#" and six digits, so that two more digits make it translucent:
 * `${palette.primary}20`.
 */
const brand = {
  primary: '#FF4E8C',
  secondary: '#21CEEC',
  accent: '#113E58',
  neutral: '#0F172A',
  on_primary: '#FFFFFF',
  on_secondary: '#FFFFFF',
  on_accent: '#FFFFFF',
  on_neutral: '#FFFFFF',
  info: '#2F80ED',
  success: '#27AE60',
  warning: '#E2B93B',
  error: '#EB5757',
  on_info: '#FFFFFF',
  on_success: '#FFFFFF',
  on_warning: '#FFFFFF',
  on_error: '#FFFFFF',
}

/**
 * `primaryText` and `errorText`: the brand's pink and the red for text, which needs more contrast
 * than fills and icons. `line`: borders, such as those of fields and outlined buttons.
 */
export const dLightTheme = {
  ...brand,
  dark: false,
  base_100: '#FFFFFF',
  base_200: '#F9F9F9',
  base_300: '#F3F4F6',
  base_400: '#F3F4F6',
  base_500: '#F9F9F9',
  on_base_100: '#000000',
  on_base_200: '#000000',
  on_base_300: '#000000',
  primaryContent: '#000000',
  surface1: '#F5FFF6',
  surface2: '#F8F8F8',
  surface3: '#FFFFFF',
  surface4: '#F0F2F5',
  textBase: '#000000',
  text1: '#0F172A',
  text2: '#1E273E',
  text3: '#282F43',
  text4: '#455161',
  text5: '#616A78',
  text6: '#FFFFFF',
  secondaryContent: '#616A78',
  primaryText: '#D42465',
  errorText: '#C62828',
  line: '#C5CAD3',
  background: '#FFFFFF',
  state: { success: '#64A57D', warning: '#CC9F2D', error: '#CD6969', info: '#31728B' },
}

export type ThemePalette = typeof dLightTheme

const dDarkTheme: ThemePalette = {
  ...brand,
  dark: true,
  base_100: '#17181c',
  base_200: '#1e1f24',
  base_300: '#27292f',
  base_400: '#2e3034',
  base_500: '#33353d',
  on_base_100: '#ffffff',
  on_base_200: '#ffffff',
  on_base_300: '#ffffff',
  primaryContent: '#ffffff',
  surface1: '#1e1f24',
  surface2: '#27292f',
  surface3: '#17181c',
  surface4: '#2e3034',
  textBase: '#ffffff',
  text1: '#E2E8F0',
  text2: '#CBD5E1',
  text3: '#94A3B8',
  text4: '#64748B',
  text5: '#475569',
  text6: '#FFFFFF',
  secondaryContent: '#94A3B8',
  primaryText: '#FF75A5',
  errorText: '#FF8A80',
  line: '#4A4E5A',
  background: '#17181c',
  state: { success: '#27AE60', warning: '#E2B93B', error: '#EB5757', info: '#2F80ED' },
}

export const DTheme = { light: dLightTheme, dark: dDarkTheme }

/** The names of the palette's colours, without `dark` and `state`. */
export type PaletteColour = {
  [Name in keyof ThemePalette]: ThemePalette[Name] extends string ? Name : never
}[keyof ThemePalette]

/** The background of cards, posts and headers, as opposed to that of the screen. */
export const surfaceColour = (palette: ThemePalette): string =>
  palette.dark ? palette.base_200 : palette.base_100
