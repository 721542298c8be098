import { StyleSheet, View } from 'react-native'
import { Card, SecondaryText } from '@/Presentation/Components/Cards/Card'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { shortDayText } from '@/Presentation/Translations/dates'
import { formatDigits, groupDigits } from '@/Presentation/Translations/numbers'
import { type Language, useTranslation } from '@/Presentation/Translations/translator'
import type { AdCampaign } from '@/Services/Ads/campaign'
import { dayToDate } from '@/Services/Ads/days'

const MAX_DAYS = 7
const MAX_BAR_HEIGHT = 110
const MIN_BAR_HEIGHT = 10

const COLOURS = {
  light: { impressions: '#1D4ED8', clicks: '#0F766E', follows: '#B45309' },
  dark: { impressions: '#7AA5FF', clicks: '#4FC9BD', follows: '#F0A35E' },
}
const SERIES = ['impressions', 'clicks', 'follows'] as const

/** A day as "Mar 5"; an unreadable date is returned as it is. */
function dayLabel(day: string, language: Language): string {
  const date = dayToDate(day)
  if (Number.isNaN(date.getTime())) return day
  return shortDayText(date, language).replace(/[, ]+[\d০-৯]{4}$/, '')
}

/** Only the day of the month, "5": seven labels have to fit side by side on any phone. */
function dayOfMonth(day: string, language: Language): string {
  const date = dayToDate(day)
  return Number.isNaN(date.getTime()) ? day : formatDigits(date.getDate(), language)
}

/** A bar chart of the latest days with figures, seven at most. */
export function TrendCard({ campaign }: { campaign: AdCampaign }) {
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  const colours = COLOURS[palette.dark ? 'dark' : 'light']
  const days = campaign.stats.dailyBreakdown.slice(-MAX_DAYS)
  const peak = Math.max(1, ...days.flatMap((day) => SERIES.map((name) => day[name])))
  const labels = {
    impressions: t('campaigns.details.views'),
    clicks: t('campaigns.clicks'),
    follows: t('campaigns.follows'),
  }
  const formatNumber = (value: number) => groupDigits(value, language)
  if (!days.length) {
    return (
      <Card title={t('campaigns.details.trend')}>
        <CommonTypography variant="semiRegular" fontFamily="Bold">
          {t('campaigns.details.noTrend')}
        </CommonTypography>
        <SecondaryText>{t('campaigns.details.whyNoTrend')}</SecondaryText>
      </Card>
    )
  }
  return (
    <Card title={t('campaigns.details.trend')}>
      <SecondaryText>{t('campaigns.details.trendNote')}</SecondaryText>
      <View style={styles.legend}>
        {SERIES.map((name) => (
          <View key={name} style={styles.key}>
            <View style={[styles.dot, { backgroundColor: colours[name] }]} />
            <CommonTypography variant="small">{labels[name]}</CommonTypography>
          </View>
        ))}
      </View>
      <View style={[styles.chart, { backgroundColor: palette.surface4 }]}>
        {days.map((day) => (
          <View
            key={day.date}
            role="img"
            aria-label={t('campaigns.details.day', {
              day: dayLabel(day.date, language),
              views: formatNumber(day.impressions),
              clicks: formatNumber(day.clicks),
              follows: formatNumber(day.follows),
            })}
            style={styles.day}
          >
            <View style={styles.bars}>
              {SERIES.map((name) => (
                <View
                  key={name}
                  style={[
                    styles.bar,
                    {
                      height: Math.max(MIN_BAR_HEIGHT, (day[name] / peak) * MAX_BAR_HEIGHT),
                      backgroundColor: colours[name],
                    },
                  ]}
                />
              ))}
            </View>
            <CommonTypography variant="extraSmall" numberOfLines={1}>
              {dayOfMonth(day.date, language)}
            </CommonTypography>
          </View>
        ))}
      </View>
    </Card>
  )
}

const styles = StyleSheet.create({
  legend: { flexDirection: 'row', gap: 16 },
  key: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  dot: { width: 10, height: 10, borderRadius: 5 },
  chart: { flexDirection: 'row', paddingVertical: 12, borderRadius: 12 },
  day: { flex: 1, alignItems: 'center', gap: 6 },
  bars: { flexDirection: 'row', alignItems: 'flex-end', gap: 2, height: MAX_BAR_HEIGHT },
  bar: { width: 8, borderRadius: 4 },
})
