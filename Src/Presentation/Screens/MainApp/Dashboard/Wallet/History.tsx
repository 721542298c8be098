import { Fragment, type ReactElement, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { SmallButton } from '@/Presentation/Components/Buttons/SmallButton'
import { SecondaryText } from '@/Presentation/Components/Cards/Card'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { RetryLine } from '@/Presentation/Loading/LoadNotice'
import { Spinner } from '@/Presentation/Loading/PagedList'
import { getEmptyReason } from '@/Presentation/Loading/pagedRows'
import type { PagedListState } from '@/Presentation/Loading/usePagedList'
import { shortDayText } from '@/Presentation/Translations/dates'
import { useTranslation } from '@/Presentation/Translations/translator'

const ROWS_PER_PRESS = 5

interface HistoryProps<Row> {
  list: PagedListState<Row>
  /** How many rows are shown at first; by default all that are loaded. */
  initialCount?: number
  /** Shows the title, and a heading for each day. */
  byDay?: boolean
  texts: { title: string; none: string; failed: string }
  renderRow(row: Row): ReactElement
}

/** A list of transactions or requests as part of a longer page, with a button for more. */
export function History<Row extends { createdAt?: string }>(props: HistoryProps<Row>) {
  const { list, initialCount = Number.POSITIVE_INFINITY, byDay, texts, renderRow } = props
  const { t } = useTranslation()
  const dayText = useDayText()
  const [shownCount, setShownCount] = useState(initialCount)
  const { rows, phase, problem, hasEnded, keyOf, more: loadMore, retry } = list
  const shownRows = rows.slice(0, shownCount)
  const reason = rows.length ? undefined : getEmptyReason(list)

  if (reason === 'waiting') return <Spinner />
  if (reason === 'none') return <SecondaryText>{texts.none}</SecondaryText>
  return (
    <View style={styles.history}>
      {rows.length > 0 && byDay && (
        <CommonTypography role="heading" fontFamily="Bold">
          {texts.title}
        </CommonTypography>
      )}
      {shownRows.map((row, i) => {
        const day = dayText(row)
        const isNewDay = byDay && (i === 0 || day !== dayText(shownRows[i - 1] as Row))
        return (
          <Fragment key={keyOf(row)}>
            {isNewDay && (
              <CommonTypography variant="small" fontFamily="Medium" color="secondaryContent">
                {day}
              </CommonTypography>
            )}
            {renderRow(row)}
          </Fragment>
        )
      })}
      {problem && (
        <RetryLine
          text={phase === 'moreFailed' ? t('shared.noMoreLoaded') : texts.failed}
          onRetry={retry}
        />
      )}
      {!problem && (shownCount < rows.length || !hasEnded) && (
        <SmallButton
          label={t('wallet.more')}
          isBusy={phase === 'loadingMore'}
          onPress={() => {
            if (shownCount >= rows.length) loadMore()
            setShownCount(shownCount + ROWS_PER_PRESS)
          }}
        />
      )}
    </View>
  )
}

/** Returns a function that gives the day of a row as text. */
export function useDayText(): (row: { createdAt?: string }) => string {
  const { t, language } = useTranslation()
  return ({ createdAt = '' }) => {
    const date = new Date(createdAt)
    return Number.isNaN(date.getTime()) ? t('wallet.unknownDate') : shortDayText(date, language)
  }
}

const styles = StyleSheet.create({ history: { gap: 10 } })
