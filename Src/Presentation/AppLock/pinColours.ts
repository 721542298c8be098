import type { ThemePalette } from '@/Presentation/Theme/palettes'

/** Colours of the PIN screens, which are dark in both themes. */
export const pinColours = (palette: ThemePalette) =>
  palette.dark
    ? {
        screen: palette.base_100,
        card: palette.base_200,
        line: palette.base_300,
        ink: palette.primaryContent,
        faint: '#94A3B8',
      }
    : {
        screen: '#0B1020',
        card: '#171B23',
        line: 'rgba(255, 255, 255, 0.08)',
        ink: '#F8FAFC',
        faint: '#A8B1C7',
      }
