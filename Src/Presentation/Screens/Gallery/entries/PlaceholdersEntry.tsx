import { StyleSheet, View } from 'react-native'
import { Skeleton } from '@/Presentation/Components/Cards/Skeleton'
import { ScreenHeader } from '@/Presentation/Components/Frame/ScreenHeader'
import { LoadNotice, RetryLine } from '@/Presentation/Loading/LoadNotice'
import { Example } from './Example'

export function PlaceholdersEntry() {
  return (
    <>
      <View style={styles.row}>
        <Skeleton width={44} height={44} borderRadius={22} />
        <View style={styles.lines}>
          <Skeleton width="60%" height={14} />
          <Skeleton width="30%" height={10} />
        </View>
      </View>
      <Skeleton width="100%" height={160} borderRadius={0} />
      <Example name="LoadNotice: no connection, a server in trouble, nothing there">
        <LoadNotice title="Couldn't load the feed" problem="connection" onRetry={() => {}} />
        <LoadNotice title="Couldn't load the feed" problem="server" onRetry={() => {}} />
        <LoadNotice title="Post not found" message="It may have been removed." />
      </Example>
      <Example name="RetryLine">
        <RetryLine text="Couldn't load more posts" onRetry={() => {}} />
      </Example>
      <Example name="ScreenHeader">
        <ScreenHeader title="Post" onBack={() => {}} />
      </Example>
    </>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  lines: { flex: 1, gap: 8 },
})
