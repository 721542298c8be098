import { View } from 'react-native'
import { CommonTypography, type CommonTypographyProps } from './CommonTypography'

interface SpokenTextProps extends CommonTypographyProps {
  /** Something went wrong: it is said at once. */
  isUrgent?: boolean
}

/** A text that screen readers say whenever it changes. On a phone only a view can have them do so. */
export function SpokenText({ isUrgent = false, ...text }: SpokenTextProps) {
  return (
    <View role={isUrgent ? 'alert' : 'status'} aria-live={isUrgent ? 'assertive' : 'polite'}>
      <CommonTypography {...text} />
    </View>
  )
}
