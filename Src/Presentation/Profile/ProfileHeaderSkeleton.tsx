import { StyleSheet, View } from 'react-native'
import { Skeleton } from '@/Presentation/Components/Skeleton'
import { COVER_HEIGHT } from './Covers/CoverPhotoSlider'
import { CountsSkeleton, ProfilePanel } from './ProfilePanel'

/** Stands for the head of a profile of which the phone knows nothing yet. */
export function ProfileHeaderSkeleton() {
  return (
    <View aria-hidden testID="profile-skeleton">
      <Skeleton width="100%" height={COVER_HEIGHT} borderRadius={0} />
      <ProfilePanel>
        <View style={styles.row}>
          <Skeleton width={96} height={96} borderRadius={20} style={styles.picture} />
          <View style={styles.names}>
            <Skeleton width="75%" height={24} />
            <CountsSkeleton />
          </View>
        </View>
        <DetailsSkeleton />
      </ProfilePanel>
    </View>
  )
}

/** The text about the person and the buttons below it. */
export function DetailsSkeleton() {
  return (
    <View aria-hidden style={styles.details}>
      <Skeleton width="100%" height={14} />
      <Skeleton width="70%" height={14} />
      <View style={styles.buttons}>
        <Skeleton width={112} height={36} borderRadius={10} />
        <Skeleton width={88} height={36} borderRadius={10} />
        <Skeleton width={36} height={36} borderRadius={10} />
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 14 },
  picture: { marginTop: -32 },
  names: { flex: 1, paddingTop: 12, gap: 6 },
  details: { gap: 8, marginTop: 16 },
  buttons: { flexDirection: 'row', gap: 8, marginTop: 10 },
})
