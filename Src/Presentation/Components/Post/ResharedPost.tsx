import { StyleSheet, View } from 'react-native'
import type { SharedPostSummary } from '@/Services/Posts/records'
import { CommonTypography } from '../CommonTypography'

/** Says, above the caption, whose post this one passes on. */
export function ReshareHeading({ original }: { original: SharedPostSummary }) {
  return (
    <CommonTypography variant="small" textStyle={styles.inset}>
      {`shared ${original.userDetails.name || 'someone'}'s post`}
    </CommonTypography>
  )
}

/** The post that another one passes on. */
export function ResharedPost({ original }: { original: SharedPostSummary }) {
  return (
    <View style={styles.inset}>
      <CommonTypography fontFamily="Bold">{original.userDetails.name}</CommonTypography>
      <CommonTypography numberOfLines={3}>{original.postDetails}</CommonTypography>
    </View>
  )
}

const styles = StyleSheet.create({ inset: { paddingTop: 8, paddingHorizontal: 16 } })
