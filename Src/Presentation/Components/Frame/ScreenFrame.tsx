import { useIsFocused } from '@react-navigation/native'
import { type ReactNode, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { GradientView } from '@/Platform/look/GradientView'
import { StatusBar } from '@/Platform/look/StatusBar'
import { useCloseOnBack } from '@/Presentation/Hooks/useCloseOnBack'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { ScreenHeader, type ScreenHeaderProps } from './ScreenHeader'
import { type StatusBarBackdrop, StatusBarBackdropContext } from './statusBarBackdrop'

interface ScreenFrameProps extends Partial<ScreenHeaderProps> {
  /** The `testID`: usually the name of the route. */
  name: string
  /** `cards`: a darker background in the light theme, so that cards stand out. */
  background?: 'plain' | 'cards'
  children: ReactNode
}

/** The background and status bar colours of a screen, and its header if it has a `title`. */
export function ScreenFrame({
  name,
  background = 'plain',
  children,
  title,
  onBack,
  ...header
}: ScreenFrameProps) {
  const palette = useDravikTheme()
  const navigation = useAppNavigation()
  const backgroundColor =
    background === 'plain' || palette.dark ? palette.base_100 : palette.base_300
  const [backdrop, setBackdrop] = useState<StatusBarBackdrop>()
  const iconColour = palette.dark ? 'light' : 'dark'
  useCloseOnBack(onBack !== undefined, () => onBack?.())
  return (
    <View testID={name} style={[styles.screen, { backgroundColor }]}>
      {useIsFocused() && (
        <StatusBar icons={backdrop === 'cover' ? 'light' : iconColour} buttons={iconColour} />
      )}
      {title !== undefined && (
        <ScreenHeader {...header} title={title} onBack={onBack ?? navigation.goBack} />
      )}
      <StatusBarBackdropContext value={setBackdrop}>{children}</StatusBarBackdropContext>
      {backdrop && (
        <StatusBarBackground
          colours={backdrop === 'cover' ? COVER_SHADE : [backgroundColor, backgroundColor]}
        />
      )}
    </View>
  )
}

/** Darkens a picture behind the status bar, so that the white icons stay readable. */
const COVER_SHADE = ['rgba(0,0,0,0.4)', 'rgba(0,0,0,0)'] as const

function StatusBarBackground({ colours }: { colours: readonly [string, string] }) {
  const { top } = useSafeAreaInsets()
  return <GradientView colors={colours} style={[styles.bar, { height: top }]} />
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  bar: { position: 'absolute', top: 0, left: 0, right: 0, pointerEvents: 'none' },
})
