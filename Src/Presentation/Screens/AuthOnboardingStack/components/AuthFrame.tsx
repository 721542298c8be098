import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { Picture } from '@/Platform/photos/Picture'
import { IC_TARNIVEL_LOGO } from '@/Presentation/Assets/images'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useResponsiveSize, useTextScale } from '@/Presentation/Theme/sizes'
import { AuthBackground } from './AuthBackground'

interface AuthFrameProps {
  testID?: string
  heading: string
  subHeading: ReactNode
  children: ReactNode
  /** Stays at the bottom of the screen while there is room. */
  footer?: ReactNode
}

/** The background, logo and heading of the forms for signing in, signing up and new passwords. */
export function AuthFrame({ testID, heading, subHeading, children, footer }: AuthFrameProps) {
  const { RHeight } = useResponsiveSize()
  // Less space on small phones, so that the links at the bottom stay on the screen.
  const isShort = RHeight < 720 * useTextScale()
  return (
    <AuthBackground testID={testID} spaceAbove={isShort ? 12 : RHeight * 0.118}>
      <Picture
        source={IC_TARNIVEL_LOGO}
        fit="contain"
        alt="Tarnivel"
        style={[styles.logo, isShort && styles.compact]}
      />
      <CommonTypography
        role="heading"
        variant={isShort ? 'subHeading1' : 'heading2'}
        fontFamily="Bold"
        color="text1"
        textStyle={styles.centred}
      >
        {heading.trim()}
      </CommonTypography>
      <CommonTypography
        color="secondaryContent"
        textStyle={[styles.centred, styles.subHeading, isShort && styles.compact]}
      >
        {subHeading}
      </CommonTypography>
      <View style={styles.form}>{children}</View>
      {footer ? <View style={styles.footer}>{footer}</View> : null}
    </AuthBackground>
  )
}

const styles = StyleSheet.create({
  logo: { width: 172, height: 36, alignSelf: 'center', marginBottom: 32 },
  centred: { textAlign: 'center' },
  subHeading: { marginTop: 8, marginBottom: 32, lineHeight: 24 },
  compact: { marginBottom: 12 },
  form: { gap: 16 },
  footer: { marginTop: 'auto', paddingTop: 20 },
})
