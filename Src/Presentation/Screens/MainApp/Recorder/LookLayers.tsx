import { StyleSheet, View } from 'react-native'
import type { FeelsEffectConfig } from '@/Core/types'
import { buildFeelsPreviewOverlays } from '@/Services/Dodar/look'

/** Previews a clip's filter and effects as coloured layers over its picture. */
export function LookLayers({ look }: { look: FeelsEffectConfig }) {
  const layers = buildFeelsPreviewOverlays(look)
  const fullLayers: [string, number][] = [
    ['#FFFFFF', layers.baseGlow],
    ['#FFF8F0', layers.toneGlow],
    ['#FFB36B', layers.warmthGlow],
    [layers.filterTint, layers.filterOpacity],
  ]
  return (
    <View style={styles.all}>
      {fullLayers.map(
        ([backgroundColor, opacity], i) =>
          opacity > 0 && (
            <View key={i} style={[StyleSheet.absoluteFill, { backgroundColor, opacity }]} />
          ),
      )}
      {layers.accentOpacity > 0 && (
        <View
          style={[
            styles.accent,
            { backgroundColor: layers.accentTint, opacity: layers.accentOpacity },
          ]}
        />
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  all: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  accent: {
    position: 'absolute',
    top: '8%',
    bottom: '18%',
    left: '10%',
    right: '10%',
    borderRadius: 24,
  },
})
