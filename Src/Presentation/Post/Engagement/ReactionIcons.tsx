import { StyleSheet, View } from 'react-native'
import { Picture } from '@/Platform/photos/Picture'
import type { ReactionType } from '@/Services/Posts/reading/records'
import type { ReactionState } from './engagement'
import { reactionKind, topReactionIcons } from './reactionKinds'

interface ReactionIconsProps {
  reactions: ReactionState
  size: number
  /** Which of two equally frequent kinds comes first; as in the tray of posts when absent. */
  order?: readonly ReactionType[]
}

/** The kinds that most people chose, one partly over the next. */
export function ReactionIcons({ reactions, size, order }: ReactionIconsProps) {
  return (
    <View style={styles.row}>
      {topReactionIcons(reactions, order).map((kind, index) => (
        <Picture
          key={kind}
          source={reactionKind(kind).still}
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
  // Without a place of its own in the depth, a phone draws all but the first below the card's ground.
  row: { flexDirection: 'row', zIndex: 0 },
})
