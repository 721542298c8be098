import type { ReactElement, ReactNode } from 'react'
import type { IconName } from '@/Presentation/Components/Pictures/Icon'
import { useTranslation } from '@/Presentation/Translations/translator'
import { LoadNotice, RetryLine } from './LoadNotice'
import { Spinner } from './PagedList'
import type { RecordState } from './useRecord'

interface LoadedProps<Value> {
  record: Pick<RecordState<Value>, 'value' | 'problem' | 'isMissing' | 'refresh'>
  /** What is said when the record could not be loaded, or no newer one, and when there is none. */
  texts?: { failed?: string; outOfDate?: string; none?: string; whyNone?: string; icon?: IconName }
  /** Where other things are loaded along with it. */
  onRetry?(): void
  /** Stands for the record during the first load, without the frame; a spinner when absent. */
  placeholder?: ReactElement
  /** A part of a longer page says in one line what has gone wrong. */
  isPart?: boolean
  /**
   * Stands around all that is said in place of the record, where the record itself is a whole screen.
   * That screen also finds a place for the line that says how old it may be.
   */
  frame?(notice: ReactElement): ReactElement
  children(value: Value, outOfDate?: ReactElement): ReactNode
}

/** A single record with all that belongs to it: its first load, its failures, and that there is none. */
export function Loaded<Value>(props: LoadedProps<Value>): ReactNode {
  const { record, texts = {}, placeholder, isPart, frame = (notice) => notice, children } = props
  const { t } = useTranslation()
  const { value, problem, isMissing } = record
  const retry = props.onRetry ?? (() => void record.refresh())
  if (value !== undefined) {
    const text = texts.outOfDate ?? t('shared.outOfDate')
    const outOfDate = problem && <RetryLine text={text} onRetry={retry} />
    if (props.frame) return children(value, outOfDate)
    return (
      <>
        {outOfDate}
        {children(value)}
      </>
    )
  }
  if (problem) {
    const { failed = t('shared.notLoaded') } = texts
    if (isPart) return <RetryLine text={failed} onRetry={retry} />
    return frame(<LoadNotice title={failed} problem={problem} onRetry={retry} />)
  }
  if (isMissing) {
    const { none = t('shared.notShown'), whyNone, icon } = texts
    return frame(<LoadNotice title={none} message={whyNone} icon={icon} />)
  }
  return placeholder ?? frame(<Spinner />)
}
