import { Pressable, StyleSheet } from 'react-native'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'
import { useAppTheme } from '@/Presentation/Theme/theme'

/** "New here?" with the way to the other form; the whole line can be pressed. */
export function SwitchLine(props: { question: string; action: string; onPress: () => void }) {
  const { colors } = useAppTheme()
  return (
    <Pressable role="link" onPress={props.onPress} style={styles.line}>
      <CommonTypography textStyle={[styles.text, { color: colors.secondaryContent }]}>
        {props.question}{' '}
        <CommonTypography fontFamily="Bold" textStyle={{ color: colors.primary }}>
          {props.action}
        </CommonTypography>
      </CommonTypography>
    </Pressable>
  )
}

const styles = StyleSheet.create({
  line: { minHeight: 48, marginTop: 8, justifyContent: 'center' },
  text: { lineHeight: 24, textAlign: 'center' },
})
