import { StyleSheet, View } from 'react-native'
import { Picture } from '@/Platform/photos/Picture'
import type { ReactionState } from './engagement'
import { reactionKind, topReactions } from './reactionKinds'

interface ReactionIconsProps {
  reactions: ReactionState
  size: number
}

/** The kinds that most people chose, one partly over the next. */
export function ReactionIcons({ reactions, size }: ReactionIconsProps) {
  return (
    <View style={styles.row}>
      {topReactions(reactions).map((kind, index) => (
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

const styles = StyleSheet.create({ row: { flexDirection: 'row' } })
