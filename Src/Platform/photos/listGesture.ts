import { createContext } from 'react'
import type { NativeGesture } from 'react-native-gesture-handler'

/** The scrolling of the list around a picture. */
export const ListGesture = createContext<NativeGesture | undefined>(undefined)
