import { type RefObject, useEffect, useRef } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { useJustAppeared } from '@/Platform/touch/secondPress'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { ClockAction } from '@/Services/Stories/storyClock'

interface StoryTapsProps {
  /** Whether the finger has dragged the stories: then lifting it is no tap. */
  isDragged: RefObject<boolean>
  /** Whether the reaction menu is open over the stories. */
  isCovered: boolean
  dispatch(action: ClockAction): void
}

const HOLD_MS = 180

/** A tap on the left half goes to the previous story, on the right to the next. Holding pauses. */
export function StoryTaps({ isDragged, isCovered, dispatch }: StoryTapsProps) {
  const { t } = useTranslation()
  const isHolding = useRef(false)
  const [justAppeared, ignoreTapsBriefly] = useJustAppeared(false)
  // Called when the reaction menu closes: a second tap may still be meant for it.
  useEffect(() => (isCovered ? ignoreTapsBriefly : undefined), [isCovered, ignoreTapsBriefly])
  const renderHalf = (type: 'previous' | 'next') => (
    <Pressable
      role="button"
      accessibilityLabel={t(`stories.${type}`)}
      delayLongPress={HOLD_MS}
      onPressIn={() => {
        isDragged.current = false
      }}
      onPress={() => {
        if (!isDragged.current && !justAppeared) dispatch({ type })
      }}
      onLongPress={() => {
        isHolding.current = true
        dispatch({ type: 'hold', reason: 'finger', isPaused: true })
      }}
      onPressOut={() => {
        if (isHolding.current && !isDragged.current)
          dispatch({ type: 'hold', reason: 'finger', isPaused: false })
        isHolding.current = false
      }}
      style={styles.half}
    />
  )
  return (
    <View style={styles.halves}>
      {renderHalf('previous')}
      {renderHalf('next')}
    </View>
  )
}

const styles = StyleSheet.create({
  halves: { ...StyleSheet.absoluteFill, flexDirection: 'row' },
  half: { flex: 1, outlineStyle: 'solid', outlineWidth: 0 },
})
