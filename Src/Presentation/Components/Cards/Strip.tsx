import type { ReactNode } from 'react'
import { Pressable, ScrollView, StyleSheet, View } from 'react-native'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'

interface StripProps {
  testID: string
  title: string
  /** Label of the link to the full list. */
  moreLabel: string
  onMore(): void
  children: ReactNode
}

/** A titled row of cards that scrolls horizontally, such as between the posts of the feed. */
export function Strip({ testID, title, moreLabel, onMore, children }: StripProps) {
  const palette = useDravikTheme()
  return (
    <View testID={testID} style={[styles.panel, { backgroundColor: surfaceColour(palette) }]}>
      <View style={styles.head}>
        <CommonTypography role="heading" fontFamily="Bold">
          {title}
        </CommonTypography>
        <Pressable role="button" hitSlop={12} onPress={onMore}>
          <CommonTypography variant="semiRegular" fontFamily="Medium" color="primaryText">
            {moreLabel}
          </CommonTypography>
        </Pressable>
      </View>
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        contentContainerStyle={styles.cards}
      >
        {children}
      </ScrollView>
    </View>
  )
}

const styles = StyleSheet.create({
  panel: { marginBottom: 6, paddingVertical: 14, gap: 12 },
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: 16,
  },
  cards: { gap: 10, paddingHorizontal: 16 },
})
