import { Children, type ReactNode } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { LinkableText } from '@/Presentation/DeepLinks/LinkableText'
import type { ThemePalette } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { fontStyle } from '@/Presentation/Theme/typography'
import { useTranslation } from '@/Presentation/Translations/translator'
import { destinationOf, openDirections, type RequestPlace } from './openDirections'

/**
 * A light pink, like the request panels in the feed. Opaque in light mode: the grey background of
 * the screen would show through.
 */
export const tintStyle = (palette: ThemePalette) => ({
  backgroundColor: palette.dark ? `${palette.primary}1F` : '#FFF1F6',
  borderColor: `${palette.primary}40`,
})

interface SummaryCardProps {
  /** Shown above the title, in capitals. */
  kind?: string
  title: string
  text?: string
  start?: ReactNode
  end?: ReactNode
  children?: ReactNode
}

/** The tinted card at the top of a screen, which says what the screen is about. */
export function SummaryCard({ kind, title, text, start, end, children }: SummaryCardProps) {
  const palette = useDravikTheme()
  const colours = tintStyle(palette)
  return (
    <View style={[styles.summary, colours]}>
      <View style={styles.head}>
        {start}
        <View style={styles.texts}>
          {kind && (
            <CommonTypography variant="small" fontFamily="Bold" color="primaryText">
              {kind.toUpperCase()}
            </CommonTypography>
          )}
          <CommonTypography role="heading" variant="subHeading3" fontFamily="Bold">
            {title}
          </CommonTypography>
          {text && (
            <CommonTypography variant="semiRegular" color="secondaryContent">
              {text}
            </CommonTypography>
          )}
        </View>
        {end}
      </View>
      {children}
    </View>
  )
}

interface InfoTileProps {
  label: string
  value?: string
  /** With a background, for use on the tinted card. */
  isBoxed?: boolean
  /** Phone numbers and URLs in the value can be pressed. */
  hasLinks?: boolean
}

const tileStyle = (palette: ThemePalette) => ({
  backgroundColor: palette.dark ? palette.base_300 : palette.base_100,
})

/** A label with its value, or "N/A" without one. */
export function InfoTile({ label, value, isBoxed = false, hasLinks = false }: InfoTileProps) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  return (
    <View style={isBoxed ? [styles.tile, tileStyle(palette)] : styles.fact}>
      <CommonTypography variant="small" fontFamily="Medium" color="secondaryContent">
        {label}
      </CommonTypography>
      {hasLinks && value ? (
        <LinkableText linksPhoneAndEmail text={value} textStyle={styles.linkText} />
      ) : (
        <CommonTypography variant="semiRegular" fontFamily="Medium" selectable>
          {value || t('createPost.specialPost.notAvailable')}
        </CommonTypography>
      )}
    </View>
  )
}

/** Renders its children side by side, with equal widths. */
export const SideBySide = ({ children }: { children: ReactNode }) => (
  <View style={styles.row}>
    {Children.map(children, (child) => (
      <View style={styles.half}>{child}</View>
    ))}
  </View>
)

/** Opens directions to the place; disabled if the place is unknown. */
export function DirectionsTile({ place }: { place: RequestPlace }) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const hasDestination = destinationOf(place) !== ''
  return (
    <Pressable
      role="button"
      disabled={!hasDestination}
      onPress={() => openDirections(place)}
      style={({ pressed }) => [
        styles.tile,
        tileStyle(palette),
        !hasDestination && styles.faint,
        pressed && styles.pressed,
      ]}
    >
      <View style={styles.directions}>
        <CommonTypography variant="small" fontFamily="Bold" color="primaryText" style={styles.grow}>
          {t('createPost.specialPost.getDirections')}
        </CommonTypography>
        <Icon name="navigate" size={16} color={palette.primary} />
      </View>
      <CommonTypography variant="semiRegular" fontFamily="Medium" numberOfLines={2}>
        {place.location || t('createPost.specialPost.notAvailable')}
      </CommonTypography>
    </Pressable>
  )
}

const styles = StyleSheet.create({
  summary: { gap: 14, padding: 16, borderWidth: 1, borderRadius: 20 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  texts: { flex: 1, gap: 4 },
  row: { flexDirection: 'row', gap: 10 },
  half: { flex: 1 },
  fact: { gap: 2 },
  linkText: { ...fontStyle('Medium'), fontSize: 14 },
  tile: { flexGrow: 1, gap: 4, padding: 12, borderRadius: 12 },
  directions: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  grow: { flex: 1 },
  faint: { opacity: 0.55 },
  pressed: { opacity: 0.7 },
})
