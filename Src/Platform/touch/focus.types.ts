import type { View } from 'react-native'

/** Takes the keyboard or the screen reader to what has just appeared. */
export type MoveFocus = (view: View | null) => void
