import { Pressable, StyleSheet, View } from 'react-native'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { GradientView } from '@/Platform/look/GradientView'
import { Picture } from '@/Platform/photos/Picture'
import { IC_APP_ICON } from '@/Presentation/Assets/images'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { joinTexts } from '@/Presentation/Components/Texts/joinTexts'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { ContestLeaderboardRow } from '@/Services/Contests/contestRules'
import { postRouteCache } from '@/Services/Posts/lists/postRouteCache'
import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import type { FeedItem } from '@/Services/Posts/reading/records'

/** Two entries of the ranking, shown side by side; the last pair may have only one. */
export interface PairOfEntries {
  key: string
  rows: readonly ContestLeaderboardRow[]
}

export const toPairs = (rows: readonly ContestLeaderboardRow[]): PairOfEntries[] =>
  rows.flatMap(({ entry }, index) =>
    index % 2 ? [] : [{ key: getFeedItemStableKey(entry), rows: rows.slice(index, index + 2) }],
  )

export function EntryPair({ pair, cover }: { pair: PairOfEntries; cover?: string }) {
  return (
    <View style={styles.pair}>
      {pair.rows.map((row) => (
        <Entry key={getFeedItemStableKey(row.entry)} row={row} cover={cover} />
      ))}
      {pair.rows.length === 1 && <View style={styles.grow} />}
    </View>
  )
}

const getContestEntryImage = ({ images, feelsData, flickData }: FeedItem) =>
  images?.[0] || feelsData?.videoThumbnail || flickData?.frontImage

function Entry({ row, cover }: { row: ContestLeaderboardRow; cover?: string }) {
  const { RWidth } = useResponsiveSize()
  const { t, language } = useTranslation()
  const navigation = useAppNavigation()
  const { entry, rank, score } = row
  const place = formatDigits(rank, language)
  const points = t('contest.points', { score: formatDigits(score, language) })
  const name = entry.userDetails.name || t('contest.entryOf', { rank: place })
  return (
    <Pressable
      role="link"
      aria-label={joinTexts(`#${place} ${t('contest.place')}`, name, points)}
      onPress={() => {
        const postId = postRouteCache.put(getFeedItemStableKey(entry), entry)
        navigation.navigate('PostDetailsScreen', { postId, isKnown: true })
      }}
      style={({ pressed }) => [styles.entry, { height: RWidth / 2 }, pressed && styles.pressed]}
    >
      {entry.is_18_plus ? (
        <View style={[StyleSheet.absoluteFill, styles.covered]}>
          <Icon name="eye-off-outline" size={32} color="white" />
          <CommonTypography fontFamily="Bold" textStyle={styles.white}>
            {t('contest.adult')}
          </CommonTypography>
        </View>
      ) : (
        <Picture
          source={getContestEntryImage(entry) || cover || IC_APP_ICON}
          style={StyleSheet.absoluteFill}
        />
      )}
      <GradientView colors={SHADE} style={StyleSheet.absoluteFill} />
      <View style={styles.line}>
        <CommonTypography variant="subHeading2" fontFamily="Bold" textStyle={styles.white}>
          {`#${place}`}
        </CommonTypography>
        <CommonTypography variant="small" textStyle={styles.white}>
          {t('contest.place')}
        </CommonTypography>
      </View>
      <View style={styles.texts}>
        <CommonTypography
          variant="semiRegular"
          fontFamily="Bold"
          numberOfLines={1}
          textStyle={styles.white}
        >
          {name}
        </CommonTypography>
        <View style={styles.line}>
          <Icon name="sparkles" size={13} color="#FCD34D" />
          <CommonTypography variant="small" fontFamily="Medium" textStyle={styles.white}>
            {points}
          </CommonTypography>
        </View>
      </View>
    </Pressable>
  )
}

const SHADE = ['#00000066', '#00000000', '#000000CC'] as const

const styles = StyleSheet.create({
  pair: { flexDirection: 'row', gap: 10, paddingHorizontal: 12, paddingTop: 10 },
  grow: { flex: 1 },
  entry: {
    flex: 1,
    justifyContent: 'space-between',
    padding: 10,
    borderRadius: 16,
    overflow: 'hidden',
    backgroundColor: '#0F172A',
  },
  covered: { alignItems: 'center', justifyContent: 'center', gap: 4 },
  white: { color: 'white' },
  texts: { gap: 2 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  pressed: { opacity: 0.8 },
})
