import type { ReactElement, ReactNode } from 'react'
import type { IconName } from '@/Presentation/Components/Pictures/Icon'
import { useTranslation } from '@/Presentation/Translations/translator'
import { LoadNotice, RetryLine } from './LoadNotice'
import { Spinner } from './PagedList'
import type { RecordState } from './useRecord'

interface LoadedProps<Value> {
  record: Pick<RecordState<Value>, 'value' | 'problem' | 'isMissing' | 'refresh'>
  /** What is said when the record could not be loaded, and when there is none. */
  texts?: { failed?: string; none?: string; whyNone?: string; icon?: IconName }
  /** Where other things are loaded along with it. */
  onRetry?(): void
  /** Stands for the record during the first load; a spinner when absent. */
  placeholder?: ReactElement
  /**
   * Stands around all that is said in place of the record, where the record itself is a whole screen.
   * That screen also finds a place for the line that says how old it may be.
   */
  frame?(notice: ReactElement): ReactElement
  children(value: Value, outOfDate?: ReactElement): ReactNode
}

/** A single record with all that belongs to it: its first load, its failures, and that there is none. */
export function Loaded<Value>(props: LoadedProps<Value>): ReactNode {
  const { record, texts = {}, placeholder, frame, children } = props
  const { t } = useTranslation()
  const { value, problem, isMissing } = record
  const retry = props.onRetry ?? (() => void record.refresh())
  if (value !== undefined) {
    const outOfDate = problem && <RetryLine text={t('shared.outOfDate')} onRetry={retry} />
    if (frame) return children(value, outOfDate)
    return (
      <>
        {outOfDate}
        {children(value)}
      </>
    )
  }
  const notice = problem ? (
    <LoadNotice title={texts.failed ?? t('shared.notLoaded')} problem={problem} onRetry={retry} />
  ) : isMissing ? (
    <LoadNotice
      title={texts.none ?? t('shared.notShown')}
      message={texts.whyNone}
      icon={texts.icon}
    />
  ) : (
    (placeholder ?? <Spinner />)
  )
  return frame ? frame(notice) : notice
}
