import { createContext } from 'react'
import type { NativeGesture } from 'react-native-gesture-handler'

/** The scroll gesture of the list around a picture, which must not stop a pinch on the picture. */
export const ListGesture = createContext<NativeGesture | undefined>(undefined)
