import type { View } from 'react-native'

/** Moves the focus of the keyboard or the screen reader to something that has just appeared. */
export type MoveFocus = (view: View | null) => void

/** Moves the focus into a dialog. Call the returned function on closing, to move it back. */
export type FocusDialog = (dialog: View | null) => () => void
