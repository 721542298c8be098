import type { RefreshControlProps } from 'react-native'
import { usePlatformTheme } from '../look/look'

/**
 * Makes FlatList memoize `renderItem`, so that rows whose record is the same do not re-render. The
 * prop is missing in its types.
 */
export const MEMOIZED_ROWS = { strictMode: true }

/** The colours of Android's "pull to refresh" spinner. */
export function useRefreshColours(): Pick<
  RefreshControlProps,
  'colors' | 'progressBackgroundColor'
> {
  const { colours } = usePlatformTheme()
  return { colors: [colours.accent], progressBackgroundColor: colours.card }
}
