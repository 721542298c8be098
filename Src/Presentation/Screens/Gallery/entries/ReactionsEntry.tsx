import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { ReactionButton } from '@/Presentation/Post/Engagement/ReactionButton'
import { State } from './State'

/** Reaction buttons to try: hold one and slide to a reaction. */
export function ReactionsEntry() {
  const [left, setLeft] = useState<string | null>(null)
  const [right, setRight] = useState<string | null>('HAHA')
  return (
    <State name="ReactionButton at the left and at the right">
      <View style={styles.row}>
        <ReactionButton
          liked={left !== null}
          reactionType={left}
          variant="left"
          onTap={() => setLeft(left ? null : 'LOVE')}
          onChoose={setLeft}
        />
        <ReactionButton
          liked={right !== null}
          reactionType={right}
          variant="right"
          onTap={() => setRight(right ? null : 'LOVE')}
          onChoose={setRight}
        />
      </View>
    </State>
  )
}

const styles = StyleSheet.create({ row: { flexDirection: 'row', justifyContent: 'space-between' } })
