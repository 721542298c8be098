import { Pressable, StyleSheet } from 'react-native'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'

/** A text link below the button of a form. */
export function TextLink({ label, onPress }: { label: string; onPress: () => void }) {
  return (
    <Pressable role="link" onPress={onPress} style={styles.link}>
      <CommonTypography variant="regular" fontFamily="Bold" color="primaryText">
        {label}
      </CommonTypography>
    </Pressable>
  )
}

const styles = StyleSheet.create({
  link: { alignSelf: 'center', minHeight: 48, paddingHorizontal: 16, justifyContent: 'center' },
})
