import { lazy, Suspense, useEffect, useState } from 'react'
import { View } from 'react-native'
import { afterFirstContent } from '@/Core/Session/startUp'
import { useTypedSelector } from '@/Core/Store/store'
import { importWithRetry } from '@/Platform/network/importWithRetry'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { StorySkeleton } from './StorySkeleton'

const StoryRow = lazy(() => importWithRetry(() => import('./StoryRow')))

/** Loads the story row after the first posts, which matter more. A placeholder keeps its space. */
export function StorySection() {
  const palette = useDravikTheme()
  const isCircle = useTypedSelector(({ user }) => user.storyStyle) === 'circle'
  const [isDue, setDue] = useState(false)
  useEffect(() => afterFirstContent(() => setDue(true)), [])
  const placeholder = <StorySkeleton isCircle={isCircle} />
  return (
    <View style={{ backgroundColor: surfaceColour(palette) }}>
      {isDue ? (
        <Suspense fallback={placeholder}>
          <StoryRow />
        </Suspense>
      ) : (
        placeholder
      )}
    </View>
  )
}
