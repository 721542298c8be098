import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { ReactionButton } from '@/Presentation/Post/Engagement/ReactionButton'
import { Example } from './Example'

/** Reaction buttons to try: hold one and slide to a reaction. */
export function ReactionsEntry() {
  const [leftReaction, setLeftReaction] = useState<string | null>(null)
  const [rightReaction, setRightReaction] = useState<string | null>('HAHA')
  return (
    <Example name="ReactionButton at the left and at the right">
      <View style={styles.row}>
        <ReactionButton
          liked={leftReaction !== null}
          reactionType={leftReaction}
          variant="left"
          onTap={() => setLeftReaction(leftReaction ? null : 'LOVE')}
          onChoose={setLeftReaction}
        />
        <ReactionButton
          liked={rightReaction !== null}
          reactionType={rightReaction}
          variant="right"
          onTap={() => setRightReaction(rightReaction ? null : 'LOVE')}
          onChoose={setRightReaction}
        />
      </View>
    </Example>
  )
}

const styles = StyleSheet.create({ row: { flexDirection: 'row', justifyContent: 'space-between' } })
