import { StyleSheet, View } from 'react-native'
import { Skeleton } from '@/Presentation/Components/Skeleton'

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
    </>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  lines: { flex: 1, gap: 8 },
})
