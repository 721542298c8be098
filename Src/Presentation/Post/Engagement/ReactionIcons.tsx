import { StyleSheet, View } from 'react-native'
import { Picture } from '@/Platform/photos/Picture'
import type { ReactionType } from '@/Services/Posts/reading/records'
import type { ReactionState } from './engagement'
import { reactionKind, topReactionIcons } from './reactionKinds'

interface ReactionIconsProps {
  reactions: ReactionState
  size: number
  /** Which of two equally frequent reactions comes first; by default as in the tray of posts. */
  order?: readonly ReactionType[]
}

/** The most frequent reactions, as overlapping icons. */
export function ReactionIcons({ reactions, size, order }: ReactionIconsProps) {
  return (
    <View style={styles.row}>
      {topReactionIcons(reactions, order).map((kind, index) => (
        <Picture
          key={kind}
          source={reactionKind(kind).icon}
          fit="contain"
          style={{
            width: size,
            height: size,
            marginLeft: index ? -size * 0.3 : 0,
            zIndex: -index,
          }}
        />
      ))}
    </View>
  )
}

const styles = StyleSheet.create({
  // Without `zIndex: 0`, Android renders icons with a negative `zIndex` behind the card.
  row: { flexDirection: 'row', zIndex: 0 },
})
