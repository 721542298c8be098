import type { View } from 'react-native'

/** Takes the keyboard or the screen reader to what has just appeared. */
export type MoveFocus = (view: View | null) => void

/** The same for a dialog, unless a field in it has the focus already. The function gives it back. */
export type LendFocus = (dialog: View | null) => () => void
