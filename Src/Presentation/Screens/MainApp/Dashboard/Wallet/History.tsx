import { Fragment, type ReactElement, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { SmallButton } from '@/Presentation/Components/Buttons/SmallButton'
import { SecondaryText } from '@/Presentation/Components/Cards/Card'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { RetryLine } from '@/Presentation/Loading/LoadNotice'
import { Spinner } from '@/Presentation/Loading/PagedList'
import { reasonForNone } from '@/Presentation/Loading/pagedRows'
import type { PagedListState } from '@/Presentation/Loading/usePagedList'
import { shortDayText } from '@/Presentation/Translations/dates'
import { useTranslation } from '@/Presentation/Translations/translator'

const STEP = 5

interface HistoryProps<Row> {
  list: PagedListState<Row>
  /** How many rows are shown at first; by default all that are loaded. */
  first?: number
  /** Shows the title, and a heading for each day. */
  byDay?: boolean
  texts: { title: string; none: string; failed: string }
  renderRow(row: Row): ReactElement
}

/** A list of transactions or requests as part of a longer page, with a button for more. */
export function History<Row extends { createdAt?: string }>(props: HistoryProps<Row>) {
  const { list, first = Number.POSITIVE_INFINITY, byDay, texts, renderRow } = props
  const { t } = useTranslation()
  const dayOf = useDays()
  const [most, setMost] = useState(first)
  const { rows, phase, problem, hasEnded, keyOf, more, retry } = list
  const shown = rows.slice(0, most)
  const reason = rows.length ? undefined : reasonForNone(list)

  if (reason === 'waiting') return <Spinner />
  if (reason === 'none') return <SecondaryText>{texts.none}</SecondaryText>
  return (
    <View style={styles.history}>
      {rows.length > 0 && byDay && (
        <CommonTypography role="heading" fontFamily="Bold">
          {texts.title}
        </CommonTypography>
      )}
      {shown.map((row, at) => {
        const day = dayOf(row)
        const isNewDay = byDay && (at === 0 || day !== dayOf(shown[at - 1] as Row))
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
      {!problem && (most < rows.length || !hasEnded) && (
        <SmallButton
          label={t('wallet.more')}
          isBusy={phase === 'loadingMore'}
          onPress={() => {
            if (most >= rows.length) more()
            setMost(most + STEP)
          }}
        />
      )}
    </View>
  )
}

/** Returns a function that gives the day of a row as text. */
export function useDays(): (row: { createdAt?: string }) => string {
  const { t, language } = useTranslation()
  return ({ createdAt = '' }) => {
    const date = new Date(createdAt)
    return Number.isNaN(date.getTime()) ? t('wallet.unknownDate') : shortDayText(date, language)
  }
}

const styles = StyleSheet.create({ history: { gap: 10 } })
