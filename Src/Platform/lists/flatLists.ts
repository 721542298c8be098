import type { RefreshControlProps } from 'react-native'
import { usePlatformTheme } from '../look/look'

/**
 * Lets the toolkit's list remember how rows are drawn, so that it draws none again whose record is the
 * same. Its types do not know of that.
 */
export const REMEMBERED = { strictMode: true }

/** The round sign of the system's own pull to refresh. */
export function useRefreshColours(): Pick<
  RefreshControlProps,
  'colors' | 'progressBackgroundColor'
> {
  const { colours } = usePlatformTheme()
  return { colors: [colours.accent], progressBackgroundColor: colours.card }
}
