import { createContext, use } from 'react'
import { Dimensions, useWindowDimensions } from 'react-native'

export interface ResponsiveSize {
  /** Thousandths of the window's width. */
  Rp(length: number): number
  /** Thousandths of the window's height. */
  Rh(length: number): number
  /** A length drawn for a window whose short side is 430. */
  OrientationRS(length: number): number
  RWidth: number
  RHeight: number
  isLargeScreen: boolean
  /** The padding at the sides of a screen. */
  primaryHorizontalGap: number
  RpFontSize(size: number): number
}

export function sizesOf(width: number, height: number): ResponsiveSize {
  const shortSide = Math.min(width, height)
  // Tablets and unfolded phones keep the measures of a phone instead of growing with the glass.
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

const atStart = Dimensions.get('window')

/** The sizes of the current window, handed down by `LookProvider`. */
export const SizeContext = createContext(sizesOf(atStart.width, atStart.height))

export function useResponsiveSize(): ResponsiveSize {
  return use(SizeContext)
}

/** What holds text needs as much more room as the system makes its texts larger. */
export const useTextScale = () => Math.max(1, useWindowDimensions().fontScale)

/** Large texts on a small phone leave no room for what otherwise stands side by side. */
export const useIsTight = (): boolean => useResponsiveSize().RWidth / useTextScale() < 300
