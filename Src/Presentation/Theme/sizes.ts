import { createContext, use } from 'react'
import { Dimensions, useWindowDimensions } from 'react-native'

export interface ResponsiveSize {
  /** Converts thousandths of the window's width: `Rp(500)` is half of it. */
  Rp(length: number): number
  /** Converts thousandths of the window's height: `Rh(500)` is half of it. */
  Rh(length: number): number
  /** Scales a length from the design, in which the window's shorter side is 430. */
  OrientationRS(length: number): number
  RWidth: number
  RHeight: number
  isLargeScreen: boolean
  /** The padding at the sides of a screen. */
  primaryHorizontalGap: number
  RpFontSize(size: number): number
}

export function createSizes(width: number, height: number): ResponsiveSize {
  const shortSide = Math.min(width, height)
  // Tablets and unfolded phones use the sizes of a phone instead of enlarging everything.
  const scale = (shortSide > 500 ? 400 : shortSide) / 430
  return {
    Rp: (length) => width * (length / 1000),
    Rh: (length) => height * (length / 1000),
    OrientationRS: (length) => length * scale,
    RWidth: width,
    RHeight: height,
    isLargeScreen: width >= 650,
    primaryHorizontalGap: 16,
    RpFontSize: (size) => size,
  }
}

const initialWindow = Dimensions.get('window')

/** The sizes of the current window, from `ThemeAndLanguageProvider`. */
export const SizeContext = createContext(createSizes(initialWindow.width, initialWindow.height))

export function useResponsiveSize(): ResponsiveSize {
  return use(SizeContext)
}

/** How much the phone's font size setting enlarges texts: their containers have to grow as much. */
export const useTextScale = () => Math.max(1, useWindowDimensions().fontScale)

/** Whether the window is too narrow for texts side by side, given the phone's font size setting. */
export const useIsNarrow = (): boolean => useResponsiveSize().RWidth / useTextScale() < 300
