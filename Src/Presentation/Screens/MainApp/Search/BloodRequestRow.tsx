import { Pressable, StyleSheet, View } from 'react-native'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { PersonRow } from '@/Presentation/Components/Rows/PersonRow'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { joinTexts } from '@/Presentation/Components/Texts/joinTexts'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { BloodRequestSearchResult } from '@/Services/Search/search'

interface BloodRequestRowProps {
  request: BloodRequestSearchResult
  /** Opens the request's post, where people can respond to it. */
  onOpen(): void
  onAuthor(): void
}

const BLOOD = '#DC2626'

export function BloodRequestRow({ request, onOpen, onAuthor }: BloodRequestRowProps) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const { author, bloodGroup, location, text, isUrgent } = request
  const name = author.name || t('search.unknown')
  return (
    <Pressable
      role="link"
      aria-label={joinTexts(t('search.openRequest', { group: bloodGroup, name }), text)}
      onPress={onOpen}
      style={({ pressed }) => [
        styles.card,
        { backgroundColor: surfaceColour(palette), borderColor: palette.base_300 },
        pressed && styles.pressed,
      ]}
    >
      <PersonRow
        name={name}
        image={author.image}
        line={location}
        onPress={onAuthor}
        end={
          isUrgent && (
            <CommonTypography
              variant="small"
              fontFamily="Bold"
              color="on_primary"
              textStyle={[styles.urgent, { backgroundColor: palette.primary }]}
            >
              {t('search.urgent')}
            </CommonTypography>
          )
        }
      />
      <View style={styles.rest}>
        <View
          style={[styles.group, { backgroundColor: palette.dark ? palette.base_300 : '#FEE2E2' }]}
        >
          <Icon name="heart" size={16} color={BLOOD} />
          <CommonTypography variant="semiRegular" fontFamily="Bold" textStyle={styles.blood}>
            {bloodGroup}
          </CommonTypography>
        </View>
        {text !== '' && (
          <CommonTypography variant="semiRegular" numberOfLines={2} textStyle={styles.text}>
            {text}
          </CommonTypography>
        )}
      </View>
    </Pressable>
  )
}

const styles = StyleSheet.create({
  card: {
    marginHorizontal: 12,
    marginTop: 8,
    paddingBottom: 12,
    borderWidth: 1,
    borderRadius: 14,
  },
  pressed: { opacity: 0.7 },
  urgent: { paddingHorizontal: 10, paddingVertical: 4, borderRadius: 10, overflow: 'hidden' },
  rest: { flexDirection: 'row', alignItems: 'center', gap: 10, paddingHorizontal: 16 },
  group: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderRadius: 10,
  },
  blood: { color: BLOOD },
  text: { flex: 1 },
})
