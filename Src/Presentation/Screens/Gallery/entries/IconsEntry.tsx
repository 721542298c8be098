import { StyleSheet, View } from 'react-native'
import { Icon, type IconName } from '@/Presentation/Components/Pictures/Icon'

const names: IconName[] = [
  'add',
  'alert-circle',
  'arrow-back',
  'bookmark-outline',
  'calendar-outline',
  'call-outline',
  'camera',
  'chatbubble-outline',
  'checkmark-circle',
  'chevron-forward',
  'close',
  'heart',
  'heart-outline',
  'location-outline',
  'mail-outline',
  'people-outline',
  'play',
  'search-outline',
  'send',
  'share-social-outline',
  'time-outline',
  'trash-outline',
  'wallet-outline',
]

export function IconsEntry() {
  return (
    <View style={styles.icons}>
      {names.map((name) => (
        <Icon key={name} name={name} />
      ))}
    </View>
  )
}

const styles = StyleSheet.create({ icons: { flexDirection: 'row', flexWrap: 'wrap', gap: 16 } })
