import type { ThemePalette } from '@/Presentation/Theme/palettes'

/** Colours of the PIN screens, which are dark in both themes. */
export const pinColours = (palette: ThemePalette) =>
  palette.dark
    ? {
        screen: palette.base_100,
        card: palette.base_200,
        control: palette.base_300,
        foreground: palette.primaryContent,
        secondary: '#94A3B8',
      }
    : {
        screen: '#0B1020',
        card: '#171B23',
        control: 'rgba(255, 255, 255, 0.08)',
        foreground: '#F8FAFC',
        secondary: '#A8B1C7',
      }
