import { useIsFocused } from '@react-navigation/native'
import { useEffect, useRef, useState } from 'react'
import { Pressable, ScrollView, StyleSheet, View } from 'react-native'
import { GradientView } from '@/Platform/look/GradientView'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { Cover, CoverPlaceholder } from './Cover'

export const COVER_HEIGHT = 256
const SLIDE_MS = 5000

/** A slideshow of a profile's covers. */
export function CoverPhotoSlider({ photos }: { photos: readonly string[] }) {
  const { RWidth } = useResponsiveSize()
  const size = { width: RWidth, height: COVER_HEIGHT }
  const [first, ...others] = photos
  if (first === undefined) return <CoverPlaceholder style={size} />
  return (
    <View style={size}>
      {others.length ? <Slides photos={photos} /> : <Cover entry={first} style={size} />}
      <GradientView
        colors={['rgba(0,0,0,0.2)', 'rgba(0,0,0,0)']}
        style={[styles.shade, { top: 0, height: 64 }]}
      />
      <GradientView
        colors={['rgba(0,0,0,0)', 'rgba(0,0,0,0.6)']}
        style={[styles.shade, { bottom: 0, height: COVER_HEIGHT * 0.65 }]}
      />
    </View>
  )
}

function Slides({ photos }: { photos: readonly string[] }) {
  const { RWidth } = useResponsiveSize()
  const { t, language } = useTranslation()
  const isFocused = useIsFocused()
  const scrollView = useRef<ScrollView>(null)
  const [position, setPosition] = useState(0)
  const count = photos.length
  const current = Math.min(position, count - 1)

  const goTo = (index: number) =>
    scrollView.current?.scrollTo({ x: index * RWidth, animated: true })
  useEffect(() => {
    if (!isFocused) return
    const next = () =>
      scrollView.current?.scrollTo({ x: ((current + 1) % count) * RWidth, animated: true })
    const timer = setTimeout(next, SLIDE_MS)
    return () => clearTimeout(timer)
  }, [isFocused, current, count, RWidth])

  return (
    <>
      <ScrollView
        ref={scrollView}
        horizontal
        pagingEnabled
        showsHorizontalScrollIndicator={false}
        scrollEventThrottle={100}
        onScroll={({ nativeEvent }) =>
          setPosition(Math.max(0, Math.round(nativeEvent.contentOffset.x / RWidth)))
        }
      >
        {photos.map((entry, index) => (
          <Cover key={index} entry={entry} style={{ width: RWidth, height: COVER_HEIGHT }} />
        ))}
      </ScrollView>
      <View style={styles.dots}>
        {photos.map((_, index) => (
          <Pressable
            key={index}
            role="button"
            accessibilityLabel={t('profile.cover', { number: formatDigits(index + 1, language) })}
            aria-selected={index === current}
            onPress={() => goTo(index)}
            style={styles.touch}
          >
            <View style={[styles.dot, index === current && styles.current]} />
          </Pressable>
        ))}
      </View>
    </>
  )
}

const styles = StyleSheet.create({
  shade: { position: 'absolute', left: 0, right: 0, pointerEvents: 'none' },
  // Above the profile panel, which overlaps the lowest 56 px of the cover.
  dots: {
    position: 'absolute',
    zIndex: 1,
    bottom: 56 + 2,
    alignSelf: 'center',
    flexDirection: 'row',
  },
  touch: { alignItems: 'center', justifyContent: 'center', minWidth: 24, height: 30 },
  dot: { width: 6, height: 6, borderRadius: 4, backgroundColor: 'rgba(255,255,255,0.5)' },
  current: { width: 24, backgroundColor: 'rgba(255,255,255,0.95)' },
})
