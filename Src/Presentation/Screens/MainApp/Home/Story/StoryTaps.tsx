import { type RefObject, useEffect, useRef } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { useJustAppeared } from '@/Platform/touch/secondPress'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { ClockStep } from '@/Services/Stories/storyClock'

interface StoryTapsProps {
  /** A finger that has moved the stories does not press them as well. */
  isDragged: RefObject<boolean>
  /** The reactions lie over them. */
  isCovered: boolean
  dispatch(step: ClockStep): void
}

const HOLD_MS = 180

/** The two halves of the screen: back, on, and a rest for as long as a finger lies there. */
export function StoryTaps({ isDragged, isCovered, dispatch }: StoryTapsProps) {
  const { t } = useTranslation()
  const isHeld = useRef(false)
  const [isNew, renew] = useJustAppeared(false)
  useEffect(() => (isCovered ? renew : undefined), [isCovered, renew])
  const half = (type: 'previous' | 'next') => (
    <Pressable
      role="button"
      accessibilityLabel={t(`stories.${type}`)}
      delayLongPress={HOLD_MS}
      onPressIn={() => {
        isDragged.current = false
      }}
      onPress={() => {
        if (!isDragged.current && !isNew) dispatch({ type })
      }}
      onLongPress={() => {
        isHeld.current = true
        dispatch({ type: 'hold', why: 'finger', on: true })
      }}
      onPressOut={() => {
        if (isHeld.current && !isDragged.current)
          dispatch({ type: 'hold', why: 'finger', on: false })
        isHeld.current = false
      }}
      style={styles.half}
    />
  )
  return (
    <View style={styles.halves}>
      {half('previous')}
      {half('next')}
    </View>
  )
}

const styles = StyleSheet.create({
  halves: { ...StyleSheet.absoluteFill, flexDirection: 'row' },
  half: { flex: 1, outlineStyle: 'solid', outlineWidth: 0 },
})
