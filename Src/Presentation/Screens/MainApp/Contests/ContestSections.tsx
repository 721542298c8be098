import { StyleSheet, View } from 'react-native'
import { Card, SecondaryText } from '@/Presentation/Components/Cards/Card'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { Contest } from '@/Services/Contests/contest'
import {
  formatContestDate,
  getContestAllowedTypeLabel,
  getContestHostName,
  prizeTexts,
} from './contestTexts'

/** The prizes of a contest, from first place down. */
export function ContestPrizes({ contest }: { contest: Contest }) {
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  const defaultTitles = [
    t('contest.firstReward'),
    t('contest.secondReward'),
    t('contest.thirdReward'),
  ]
  const prizes = contest.prizes.length ? contest.prizes : defaultTitles.map((title) => ({ title }))
  return (
    <View style={styles.section}>
      <Card title={t('contest.prizeStructure')}>
        <SecondaryText>{t('contest.prizeIntro')}</SecondaryText>
      </Card>
      {prizes.map((prize, index) => {
        const [title, subtitle] = prizeTexts(prize, index + 1, t, language)
        return (
          <Card key={index} style={styles.prize}>
            <View style={[styles.place, { backgroundColor: `${palette.primary}1F` }]}>
              <CommonTypography fontFamily="Bold" color="primaryText">
                {`#${formatDigits(index + 1, language)}`}
              </CommonTypography>
            </View>
            <View style={styles.texts}>
              <CommonTypography fontFamily="Medium">{title}</CommonTypography>
              <SecondaryText>{subtitle}</SecondaryText>
            </View>
          </Card>
        )
      })}
    </View>
  )
}

/** The host, the deadline and the rules of a contest. */
export function ContestInfo({ contest }: { contest: Contest }) {
  const { t, language } = useTranslation()
  const date = formatContestDate(contest.endDate, language)
  const format = getContestAllowedTypeLabel(contest, t)
  return (
    <View style={styles.section}>
      <InfoBlock
        title={t('contest.organizer')}
        body={t('contest.organizedBy', { host: getContestHostName(contest, t) })}
      />
      <InfoBlock
        title={t('contest.deadline')}
        body={date ? t('contest.lastDate', { date }) : t('contest.noLastDate')}
      />
      <InfoBlock title={t('contest.criteria')} body={t('contest.criteriaText')} />
      <InfoBlock title={t('contest.guidelines')} body={t('contest.guidelinesText')} />
      <InfoBlock title={t('contest.finalNote')} body={t('contest.finalNoteText', { format })} />
    </View>
  )
}

const InfoBlock = ({ title, body }: { title: string; body: string }) => (
  <Card title={title}>
    <SecondaryText>{body}</SecondaryText>
  </Card>
)

const styles = StyleSheet.create({
  section: { gap: 10, padding: 12 },
  prize: { flexDirection: 'row', alignItems: 'center' },
  place: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 44,
    height: 44,
    borderRadius: 22,
  },
  texts: { flex: 1, gap: 2 },
})
