import { Pressable, StyleSheet, View } from 'react-native'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { ContestFormat } from '@/Services/Contests/contest'
import { CONTEST_ALLOWED_TYPES } from './contestTexts'

interface FormatCardsProps {
  chosen: ContestFormat
  onChoose(format: ContestFormat): void
}

/** A choice of which kinds of posts can enter the contest. */
export function FormatCards({ chosen, onChoose }: FormatCardsProps) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  return (
    <View role="radiogroup" aria-label={t('contest.form.format')} style={styles.cards}>
      {CONTEST_ALLOWED_TYPES.map(({ value, label, helper }) => {
        const isChosen = value === chosen
        return (
          <Pressable
            key={value}
            role="radio"
            aria-checked={isChosen}
            onPress={() => onChoose(value)}
            style={[
              styles.card,
              { borderColor: palette.line },
              isChosen && {
                backgroundColor: `${palette.primary}14`,
                borderColor: palette.primary,
              },
            ]}
          >
            <CommonTypography
              variant="semiRegular"
              fontFamily="Bold"
              color={isChosen ? 'primaryText' : undefined}
            >
              {t(label)}
            </CommonTypography>
            <CommonTypography variant="small" color="secondaryContent">
              {t(helper)}
            </CommonTypography>
          </Pressable>
        )
      })}
    </View>
  )
}

const styles = StyleSheet.create({
  cards: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  card: { flexGrow: 1, flexBasis: '45%', gap: 2, padding: 12, borderWidth: 1, borderRadius: 14 },
})
