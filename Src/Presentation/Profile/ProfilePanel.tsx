import type { ReactNode } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { resolveImageUrl } from '@/Core/Network'
import { Picture } from '@/Platform/photos/Picture'
import { IC_APP_ICON_URI } from '@/Presentation/Assets/images'
import { Skeleton } from '@/Presentation/Components/Cards/Skeleton'
import { VerifiedBadge } from '@/Presentation/Components/Pictures/VerifiedBadge'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useIsNarrow } from '@/Presentation/Theme/sizes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { shortCount } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'

export const PANEL_OVERLAP = 56

interface ProfilePanelProps {
  /** The card does not overlap a cover. */
  isFlat?: boolean
  children: ReactNode
}

/** A card on a profile. By default it overlaps the lower part of the cover above it. */
export function ProfilePanel({ isFlat = false, children }: ProfilePanelProps) {
  const palette = useDravikTheme()
  const background = { backgroundColor: surfaceColour(palette) }
  return <View style={[styles.panel, !isFlat && styles.overlapping, background]}>{children}</View>
}

interface IdentityProps {
  name: string
  username?: string
  image?: string
  isVerified?: boolean
  onPicture?(url: string): void
  /** Rendered on top of the picture. */
  pictureBadge?: ReactNode
  isDimmed?: boolean
  /** The counts, such as followers. */
  children?: ReactNode
}

/** The picture, name and username of a profile. */
export function Identity(props: IdentityProps) {
  const { name, username, image, isVerified, onPicture, pictureBadge, isDimmed, children } = props
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const isNarrow = useIsNarrow()
  const url = resolveImageUrl(image) || IC_APP_ICON_URI
  const frame = { borderColor: surfaceColour(palette), backgroundColor: palette.base_400 }
  const identity = (
    <View style={styles.identity}>
      <View style={styles.pictureSide}>
        <Pressable
          role="button"
          accessibilityLabel={t('profile.picture')}
          disabled={!onPicture}
          onPress={() => onPicture?.(url)}
          style={[styles.frame, frame]}
        >
          <Picture source={url} style={[styles.picture, isDimmed && styles.dimmed]} />
        </Pressable>
        {pictureBadge}
      </View>
      <View style={styles.names}>
        <View style={styles.nameLine}>
          <CommonTypography
            role="heading"
            variant="subHeading3"
            fontFamily="Bold"
            numberOfLines={2}
            textStyle={styles.name}
          >
            {name}
          </CommonTypography>
          {isVerified && <VerifiedBadge size={18} />}
        </View>
        {username && (
          <CommonTypography variant="semiRegular" color="primaryText" numberOfLines={1}>
            @{username}
          </CommonTypography>
        )}
        {!isNarrow && children}
      </View>
    </View>
  )
  if (!isNarrow) return identity
  return (
    <>
      {identity}
      {children}
    </>
  )
}

interface CountProps {
  count: number
  label: string
  /** If absent, the count is plain text. */
  onPress?(): void
  /** This viewer may not open the list, though others may: the count is dimmed. */
  cannotOpen?: boolean
}

export function Count({ count, label, onPress, cannotOpen = false }: CountProps) {
  const { language } = useTranslation()
  const number = shortCount(count, language)
  return (
    <Pressable
      role={onPress ? 'button' : undefined}
      accessibilityLabel={`${number} ${label}`}
      disabled={!onPress}
      onPress={onPress}
      hitSlop={6}
      style={({ pressed }) => [pressed && styles.dimmed, cannotOpen && styles.dimmed]}
    >
      <CommonTypography variant="regular" fontFamily="Bold">
        {number}
      </CommonTypography>
      <CommonTypography variant="small" color="secondaryContent" numberOfLines={1}>
        {label}
      </CommonTypography>
    </Pressable>
  )
}

export function Counts({ children }: { children: ReactNode }) {
  return <View style={styles.counts}>{children}</View>
}

export function CountsSkeleton() {
  return (
    <View style={styles.counts}>
      {[52, 52, 44].map((width, index) => (
        <Skeleton key={index} width={width} height={32} />
      ))}
    </View>
  )
}

export function Bio({ text }: { text?: string }) {
  return text ? (
    <CommonTypography variant="semiRegular" textStyle={styles.bio}>
      {text}
    </CommonTypography>
  ) : null
}

export function ActionRow({ children }: { children: ReactNode }) {
  return <View style={styles.actions}>{children}</View>
}

const styles = StyleSheet.create({
  panel: { paddingHorizontal: 16, paddingBottom: 12 },
  overlapping: {
    marginTop: -PANEL_OVERLAP,
    borderTopLeftRadius: 28,
    borderTopRightRadius: 28,
  },
  identity: { flexDirection: 'row', gap: 14 },
  pictureSide: { marginTop: -32, width: 96, height: 96 },
  frame: { width: 96, height: 96, borderRadius: 20, borderWidth: 4, overflow: 'hidden' },
  picture: { flex: 1, borderRadius: 16 },
  dimmed: { opacity: 0.6 },
  names: { flex: 1, paddingTop: 12, gap: 2 },
  nameLine: { flexDirection: 'row', alignItems: 'center' },
  name: { flexShrink: 1, lineHeight: 24 },
  counts: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 18, rowGap: 4, marginTop: 6 },
  bio: { marginTop: 12, lineHeight: 20 },
  actions: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, marginTop: 14 },
})
