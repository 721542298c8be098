import { StyleSheet } from 'react-native'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'
import { useAppTheme } from '@/Presentation/Theme/theme'

/** "New here?" with the way to the other form. */
export function SwitchLine(props: { question: string; action: string; onPress: () => void }) {
  const { colors } = useAppTheme()
  return (
    <CommonTypography textStyle={[styles.line, { color: colors.secondaryContent }]}>
      {props.question}{' '}
      <CommonTypography
        role="link"
        fontFamily="Bold"
        textStyle={{ color: colors.primary }}
        onPress={props.onPress}
      >
        {props.action}
      </CommonTypography>
    </CommonTypography>
  )
}

const styles = StyleSheet.create({
  line: { marginTop: 20, lineHeight: 24, textAlign: 'center' },
})
