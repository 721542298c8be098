import { Pressable, StyleSheet } from 'react-native'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'

/** A question such as "New here?" with a link to the other form. The whole line can be pressed. */
export function SwitchLine(props: { question: string; action: string; onPress: () => void }) {
  return (
    <Pressable role="link" onPress={props.onPress} style={styles.line}>
      <CommonTypography color="secondaryContent" textStyle={styles.text}>
        {props.question}{' '}
        <CommonTypography fontFamily="Bold" color="primaryText">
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
