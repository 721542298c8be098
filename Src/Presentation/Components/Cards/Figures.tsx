import type { ReactNode } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { Icon, type IconName } from '@/Presentation/Components/Pictures/Icon'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { CommonTypography } from '../Texts/CommonTypography'

/** A row of numbers in a card, below a dividing line. */
export function Figures({ children }: { children: ReactNode }) {
  const palette = useDravikTheme()
  return <View style={[styles.figures, { borderColor: palette.base_300 }]}>{children}</View>
}

export function Figure({ value, label }: { value: string; label: string }) {
  return (
    <View accessible style={styles.figure}>
      <CommonTypography
        fontFamily="Bold"
        numberOfLines={2}
        allowFontScaling={false}
        textStyle={[styles.value, styles.centred]}
      >
        {value}
      </CommonTypography>
      <CommonTypography variant="small" color="secondaryContent" textStyle={styles.centred}>
        {label}
      </CommonTypography>
    </View>
  )
}

/** Tiles, two in a row. */
export function Tiles({ children }: { children: ReactNode }) {
  return <View style={styles.tiles}>{children}</View>
}

interface TileProps {
  icon: IconName
  value: string
  label: string
  hint?: string
  onPress?(): void
}

/** A small card with one number. */
export function Tile({ icon, value, label, hint, onPress }: TileProps) {
  const palette = useDravikTheme()
  return (
    <Pressable
      role={onPress && 'button'}
      disabled={!onPress}
      onPress={onPress}
      style={({ pressed }) => [
        styles.tile,
        { backgroundColor: surfaceColour(palette) },
        pressed && styles.pressed,
      ]}
    >
      <View style={[styles.square, { backgroundColor: palette.base_300 }]}>
        <Icon name={icon} size={20} color={palette.secondaryContent} />
      </View>
      <CommonTypography
        variant="subHeading1"
        fontFamily="Bold"
        numberOfLines={1}
        allowFontScaling={false}
        textStyle={styles.large}
      >
        {value}
      </CommonTypography>
      <View>
        <CommonTypography variant="semiRegular" fontFamily="Medium">
          {label}
        </CommonTypography>
        {hint && (
          <CommonTypography variant="small" color="secondaryContent">
            {hint}
          </CommonTypography>
        )}
      </View>
    </Pressable>
  )
}

interface ProgressBarProps {
  percent: number
  /** For screen readers. Leave it out if a text next to the bar says the same. */
  label?: string
}

/** A bar that is filled to `percent`. */
export function ProgressBar({ percent, label }: ProgressBarProps) {
  const palette = useDravikTheme()
  const shownPercent = Math.min(100, Math.max(0, percent || 0))
  return (
    <View
      role={label ? 'progressbar' : undefined}
      aria-label={label}
      aria-valuenow={label ? Math.round(shownPercent) : undefined}
      style={[styles.track, { backgroundColor: `${palette.primary}1A` }]}
    >
      <View
        style={[styles.filled, { width: `${shownPercent}%`, backgroundColor: palette.primary }]}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  figures: { flexDirection: 'row', gap: 8, paddingTop: 12, borderTopWidth: 1 },
  figure: { flex: 1, alignItems: 'center', gap: 2 },
  // Same height for all: symbols and other scripts would make some numbers taller than others.
  value: { lineHeight: 24 },
  large: { lineHeight: 32 },
  centred: { textAlign: 'center' },
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  tile: { flexGrow: 1, flexBasis: '45%', gap: 8, padding: 16, borderRadius: 16 },
  square: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 40,
    height: 40,
    borderRadius: 12,
  },
  track: { flexGrow: 1, height: 8, borderRadius: 4, overflow: 'hidden' },
  filled: { height: 8, borderRadius: 4 },
  pressed: { opacity: 0.7 },
})
