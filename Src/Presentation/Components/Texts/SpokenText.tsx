import { View } from 'react-native'
import { CommonTypography, type CommonTypographyProps } from './CommonTypography'

interface SpokenTextProps extends CommonTypographyProps {
  /** An error: screen readers interrupt themselves to announce it. */
  isUrgent?: boolean
}

/** A text that screen readers announce when it changes. Android needs the `View` for that. */
export function SpokenText({ isUrgent = false, ...text }: SpokenTextProps) {
  return (
    <View role={isUrgent ? 'alert' : 'status'} aria-live={isUrgent ? 'assertive' : 'polite'}>
      <CommonTypography {...text} />
    </View>
  )
}
