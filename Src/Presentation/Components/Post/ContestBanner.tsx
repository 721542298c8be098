import { StyleSheet } from 'react-native'
import type { FeedItem } from '@/Services/Posts/records'
import { CommonTypography } from '../CommonTypography'

/** Leads from an entry to its contest. */
export function ContestBanner({ post }: { post: Pick<FeedItem, 'contest' | 'contestId'> }) {
  return (
    <CommonTypography variant="small" fontFamily="Bold" textStyle={styles.inset}>
      {post.contest?.title}
    </CommonTypography>
  )
}

const styles = StyleSheet.create({ inset: { paddingTop: 8, paddingHorizontal: 16 } })
