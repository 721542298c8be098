import { Pressable, StyleSheet, View } from 'react-native'
import { GradientView } from '@/Platform/look/GradientView'
import { Picture } from '@/Platform/photos/Picture'
import { FeedAvatar } from '@/Presentation/Components/Pictures/FeedAvatar'
import { Icon, type IconName } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useNow } from '@/Presentation/Hooks/useNow'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { Contest, ContestHost } from '@/Services/Contests/contest'
import { getContestHostName, getContestRemainingLabel, hostOf } from './contestTexts'

export const NIGHT_GRADIENT = ['#1E3A5F', '#0F172A'] as const
const SHADE = ['#0000001A', '#000000D9'] as const

/** The cover of a contest, or a dark gradient if it has none; darkened for white text on it. */
export function ContestCover({ url }: { url?: string }) {
  return (
    <>
      {url ? (
        <Picture source={url} style={StyleSheet.absoluteFill} />
      ) : (
        <GradientView colors={NIGHT_GRADIENT} style={StyleSheet.absoluteFill} />
      )}
      <GradientView colors={SHADE} style={StyleSheet.absoluteFill} />
    </>
  )
}

/** A short label on a cover. */
export function Pill({ text, icon, dotColour, colour = 'white' }: PillProps) {
  return (
    <View style={styles.pill}>
      {dotColour && <View style={[styles.dot, { backgroundColor: dotColour }]} />}
      {icon && <Icon name={icon} size={13} color={colour} />}
      <CommonTypography variant="small" fontFamily="Bold" textStyle={styles.white}>
        {text}
      </CommonTypography>
    </View>
  )
}

interface PillProps {
  text: string
  icon?: IconName
  /** The colour of the icon. */
  colour?: string
  /** Shows a dot of this colour before the text. */
  dotColour?: string
}

/** The back button on a cover that replaces the screen's header. */
export function CoverBackButton({ onPress }: { onPress(): void }) {
  const { t } = useTranslation()
  return (
    <Pressable
      role="button"
      aria-label={t('dialogs.back')}
      onPress={onPress}
      style={({ pressed }) => [styles.back, pressed && styles.pressed]}
    >
      <Icon name="chevron-back" size={24} color="white" />
    </Pressable>
  )
}

/** The time left until the contest ends, kept up to date. */
export function TimeLeft({ endDate }: Pick<Contest, 'endDate'>) {
  const { t, language } = useTranslation()
  return (
    <Pill dotColour="#84CC16" text={getContestRemainingLabel(endDate, useNow(), t, language)} />
  )
}

/** The host of a contest: picture, name and a line of text. */
export function Host({ contest, line, isOnCover = false }: HostProps) {
  const { t } = useTranslation()
  const name = getContestHostName(contest, t)
  const white = isOnCover && styles.white
  return (
    <View style={styles.host}>
      <FeedAvatar image={hostOf(contest).image} name={name} size={40} />
      <View style={styles.grow}>
        <CommonTypography
          variant="semiRegular"
          fontFamily="Bold"
          numberOfLines={1}
          textStyle={white}
        >
          {name}
        </CommonTypography>
        <CommonTypography
          variant="small"
          color={isOnCover ? undefined : 'secondaryContent'}
          numberOfLines={2}
          textStyle={white}
        >
          {line}
        </CommonTypography>
      </View>
    </View>
  )
}

interface HostProps {
  contest: Pick<Contest, 'page' | 'creator'>
  line: string
  isOnCover?: boolean
}

/** Three trophies, the middle one the largest. */
export function Trophies({ size }: { size: number }) {
  return (
    <View style={styles.iconRow}>
      <Icon name="trophy" size={size * 0.78} color="#F59E0B" />
      <Icon name="trophy" size={size} color="#FCD34D" />
      <Icon name="trophy" size={size * 0.78} color="#FBBF24" />
    </View>
  )
}

/** Up to three overlapping profile pictures, or three placeholders if there are no people. */
export function Faces({ people }: { people: readonly ContestHost[] }) {
  const faces = people.length ? people.slice(0, 3) : [{}, {}, {}]
  return (
    <View style={styles.iconRow}>
      {faces.map(({ image, name }, index) => (
        <View key={index} style={[styles.face, index > 0 && styles.overlapping]}>
          {name || image ? (
            <FeedAvatar image={image} name={name} size={30} />
          ) : (
            <Icon name="person-circle" size={30} color="#94A3B8" />
          )}
        </View>
      ))}
    </View>
  )
}

const styles = StyleSheet.create({
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 10,
    paddingVertical: 5,
    borderRadius: 14,
    backgroundColor: '#00000080',
  },
  back: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 44,
    height: 44,
    borderRadius: 22,
    backgroundColor: '#00000080',
  },
  pressed: { opacity: 0.7 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  white: { color: 'white' },
  // Not `flex: 1`: on a phone it would have no height in a column.
  host: { flexGrow: 1, flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 10 },
  grow: { flex: 1 },
  iconRow: { flexDirection: 'row', alignItems: 'flex-end', gap: 2 },
  face: { borderWidth: 2, borderColor: 'white', borderRadius: 17, backgroundColor: 'white' },
  overlapping: { marginLeft: -10 },
})
