import { StyleSheet, View } from 'react-native'
import { Skeleton } from '@/Presentation/Components/Cards/Skeleton'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { COVER_HEIGHT } from './Covers/CoverPhotoSlider'
import { CountsSkeleton, ProfilePanel } from './ProfilePanel'

/** The placeholder for the top of a profile until any of its data is available. */
export function ProfileHeaderSkeleton() {
  const { Rp } = useResponsiveSize()
  return (
    <View aria-hidden testID="profile-skeleton">
      <Skeleton width="100%" height={COVER_HEIGHT} borderRadius={0} />
      <ProfilePanel>
        <View style={styles.row}>
          <Skeleton width={96} height={96} borderRadius={16} style={styles.picture} />
          <View style={styles.names}>
            <Skeleton width={Rp(180)} height={28} />
            <CountsSkeleton />
          </View>
        </View>
        <DetailsSkeleton />
      </ProfilePanel>
    </View>
  )
}

/** The placeholder for the bio and the buttons below it. */
export function DetailsSkeleton() {
  const { Rp } = useResponsiveSize()
  return (
    <View aria-hidden style={styles.details}>
      {(['100%', '85%', '60%'] as const).map((width) => (
        <Skeleton key={width} width={width} height={16} />
      ))}
      <View style={styles.buttons}>
        {[Rp(140), Rp(100), 44].map((width) => (
          <Skeleton key={width} width={width} height={44} borderRadius={12} />
        ))}
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 14 },
  picture: { marginTop: -32 },
  names: { flex: 1, paddingTop: 12, gap: 6 },
  details: { gap: 8, marginTop: 16 },
  buttons: { flexDirection: 'row', gap: 12, marginTop: 12 },
})
