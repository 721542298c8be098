import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'

/** One state of a component under its name. */
export function State({ name, children }: { name: string; children: ReactNode }) {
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
