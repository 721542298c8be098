import { Pressable, StyleSheet, View } from 'react-native'
import { openExternalLink } from '@/Platform/otherApps/links'
import { Icon, type IconName } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { MONTHS } from '@/Presentation/Translations/dates'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { ProfileRecord } from '@/Services/Profiles/profile'
import { categoryLabel } from './pageCategories'
import { socialLinkKind } from './socialLinks'

/** Adds the "https://" that people leave out. */
const addProtocol = (text: string) => (/^https?:\/\//i.test(text) ? text : `https://${text}`)

interface AboutRowsProps extends Pick<ProfileRecord, 'about' | 'bio'> {
  /** The text if there is nothing else to show. */
  emptyText?: string
}

/** The bio and the details of a person or a page. */
export function AboutRows({ about, bio, emptyText }: AboutRowsProps) {
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  const joinedDate = new Date(about.joinedAt ?? '')
  const joinedText = Number.isNaN(joinedDate.getTime())
    ? undefined
    : t('profile.joined', {
        month: MONTHS[language][joinedDate.getMonth()] ?? '',
        year: formatDigits(joinedDate.getFullYear(), language),
      })
  const links = about.links.filter(({ url }) => url.trim())
  const rows = [
    { icon: 'pricetag-outline', text: about.category && categoryLabel(about.category, t) },
    { icon: 'globe-outline', text: about.website, isLink: true },
    { icon: 'location-outline', text: about.location },
    { icon: 'map-outline', text: about.district !== about.location && about.district },
    {
      icon: 'water-outline',
      text: about.bloodGroup && t('profile.bloodGroup', { group: about.bloodGroup }),
    },
    { icon: 'calendar-outline', text: joinedText },
    ...links.map(({ platform, url }) => ({
      icon: socialLinkKind(platform).icon,
      text: url.trim(),
      isLink: true,
    })),
  ].filter((row): row is AboutRowProps => Boolean(row.text))

  return (
    <View style={[styles.card, { backgroundColor: surfaceColour(palette) }]}>
      {rows.map((row, index) => (
        <AboutRow key={index} {...row} />
      ))}
      {bio && (
        <CommonTypography variant="semiRegular" textStyle={styles.bio}>
          {bio}
        </CommonTypography>
      )}
      {emptyText && !rows.length && !bio && (
        <CommonTypography variant="semiRegular" color="secondaryContent" textStyle={styles.nothing}>
          {emptyText}
        </CommonTypography>
      )}
    </View>
  )
}

interface AboutRowProps {
  icon: IconName
  text: string
  isLink?: boolean
}

function AboutRow({ icon, text, isLink = false }: AboutRowProps) {
  const palette = useDravikTheme()
  return (
    <Pressable
      role={isLink ? 'link' : undefined}
      disabled={!isLink}
      onPress={() => void openExternalLink(addProtocol(text))}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      <Icon name={icon} size={20} color={palette.secondaryContent} />
      <CommonTypography
        variant="semiRegular"
        numberOfLines={2}
        color={isLink ? 'primaryText' : 'primaryContent'}
        textStyle={styles.text}
      >
        {text}
      </CommonTypography>
    </Pressable>
  )
}

const styles = StyleSheet.create({
  card: { marginTop: 6, paddingHorizontal: 16, paddingVertical: 10 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 40 },
  text: { flex: 1, lineHeight: 20 },
  pressed: { opacity: 0.6 },
  bio: { marginVertical: 8, lineHeight: 21 },
  nothing: { textAlign: 'center', paddingVertical: 40 },
})
