import { type ReactNode, useMemo } from 'react'
import { useColorScheme, useWindowDimensions } from 'react-native'
import { useTypedSelector } from '@/Core/Store/store'
import { DTheme } from './palettes'
import { SizeContext, sizesOf } from './sizes'
import { PaletteContext } from './theme'

/**
 * Gives everything below it the palette and the window's sizes. It stands inside the store's
 * provider and is the only place that watches the phone's colour scheme and the window.
 */
export function LookProvider({ children }: { children: ReactNode }) {
  const choice = useTypedSelector((state) => state.dTheme.theme)
  const scheme = useColorScheme()
  const { width, height } = useWindowDimensions()
  // Every component that uses a size is drawn again when this record changes.
  const sizes = useMemo(() => sizesOf(width, height), [width, height])
  const mode = choice === 'system' ? scheme : choice

  return (
    <PaletteContext value={mode === 'dark' ? DTheme.dark : DTheme.light}>
      <SizeContext value={sizes}>{children}</SizeContext>
    </PaletteContext>
  )
}
