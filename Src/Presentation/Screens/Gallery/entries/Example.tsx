import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'

/** An example of a component, such as one of its states, below a short description. */
export function Example({ name, children }: { name: string; children: ReactNode }) {
  return (
    <View style={styles.state}>
      <CommonTypography variant="small" style={styles.name}>
        {name}
      </CommonTypography>
      {children}
    </View>
  )
}

const styles = StyleSheet.create({ state: { gap: 6 }, name: { opacity: 0.6 } })
