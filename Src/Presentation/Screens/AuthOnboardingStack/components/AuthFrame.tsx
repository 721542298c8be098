import { useIsFocused } from '@react-navigation/native'
import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { FormScroll } from '@/Platform/keyboard'
import { Picture } from '@/Platform/Picture'
import { StatusBar } from '@/Platform/StatusBar'
import { AuthBg, IC_TARNIVEL_LOGO } from '@/Presentation/Assets/images'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { useAppTheme } from '@/Presentation/Theme/theme'

export interface AuthFrameProps {
  testID?: string
  heading: string
  subHeading: ReactNode
  children: ReactNode
  /** Stays at the bottom of the screen while there is room. */
  foot?: ReactNode
}

/** The ground, the logo and the heading that the screens before the app share. */
export function AuthFrame({ testID, heading, subHeading, children, foot }: AuthFrameProps) {
  const { dark, colors } = useAppTheme()
  const { top, bottom } = useSafeAreaInsets()
  const { Rh } = useResponsiveSize()
  return (
    <View testID={testID} style={[styles.screen, { backgroundColor: colors.base_100 }]}>
      {useIsFocused() && <StatusBar icons={dark ? 'light' : 'dark'} />}
      <Picture
        source={AuthBg}
        fit="cover"
        style={[StyleSheet.absoluteFill, dark && styles.faint]}
      />
      <FormScroll
        contentContainerStyle={[
          styles.content,
          { paddingTop: top + Rh(118), paddingBottom: bottom + 24 },
        ]}
        showsVerticalScrollIndicator={false}
      >
        <Picture source={IC_TARNIVEL_LOGO} fit="contain" alt="Tarnivel" style={styles.logo} />
        <CommonTypography
          role="heading"
          variant="heading2"
          fontFamily="Bold"
          textStyle={[styles.centred, { color: colors.text1 }]}
        >
          {heading.trim()}
        </CommonTypography>
        <CommonTypography
          textStyle={[styles.centred, styles.subHeading, { color: colors.secondaryContent }]}
        >
          {subHeading}
        </CommonTypography>
        {children}
        {foot ? <View style={styles.foot}>{foot}</View> : null}
      </FormScroll>
    </View>
  )
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  faint: { opacity: 0.35 },
  content: {
    flexGrow: 1,
    width: '100%',
    maxWidth: 480,
    alignSelf: 'center',
    paddingHorizontal: 24,
  },
  logo: { width: 172, height: 36, alignSelf: 'center', marginBottom: 32 },
  centred: { textAlign: 'center' },
  subHeading: { marginTop: 8, marginBottom: 32, lineHeight: 24 },
  foot: { marginTop: 'auto', paddingTop: 32 },
})
