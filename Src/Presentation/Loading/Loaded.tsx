import type { ReactElement, ReactNode } from 'react'
import type { IconName } from '@/Presentation/Components/Pictures/Icon'
import { useTranslation } from '@/Presentation/Translations/translator'
import { LoadNotice, RetryLine } from './LoadNotice'
import { Spinner } from './PagedList'
import type { RecordState } from './useRecord'

interface LoadedProps<Value> {
  record: Pick<RecordState<Value>, 'value' | 'problem' | 'isMissing' | 'refresh'>
  /** Texts for a failed first load, a failed refresh and a record that does not exist. */
  texts?: { failed?: string; outOfDate?: string; none?: string; whyNone?: string; icon?: IconName }
  /** Replaces `record.refresh`, for callers that reload other data too. */
  onRetry?(): void
  /** Replaces the spinner of the first load. It is not passed to `wrapNotice`. */
  placeholder?: ReactElement
  /** The record is only a part of a page: a failed first load takes a single line. */
  hasShortError?: boolean
  /**
   * Wraps the spinner or message shown instead of the record, such as to add the screen's header.
   * If set, `children` has to render `outOfDateLine`, which says that the record may be out of date.
   */
  wrapNotice?(notice: ReactElement): ReactElement
  children(value: Value, outOfDateLine?: ReactElement): ReactNode
}

/** Renders a record, or else its spinner, its error with a retry button or "does not exist". */
export function Loaded<Value>(props: LoadedProps<Value>): ReactNode {
  const {
    record,
    texts = {},
    placeholder,
    hasShortError,
    wrapNotice = (notice) => notice,
    children,
  } = props
  const { t } = useTranslation()
  const { value, problem, isMissing } = record
  const retry = props.onRetry ?? (() => void record.refresh())
  if (value !== undefined) {
    const text = texts.outOfDate ?? t('shared.outOfDate')
    const outOfDateLine = problem && <RetryLine text={text} onRetry={retry} />
    if (props.wrapNotice) return children(value, outOfDateLine)
    return (
      <>
        {outOfDateLine}
        {children(value)}
      </>
    )
  }
  if (problem) {
    const { failed = t('shared.notLoaded') } = texts
    if (hasShortError) return <RetryLine text={failed} onRetry={retry} />
    return wrapNotice(<LoadNotice title={failed} problem={problem} onRetry={retry} />)
  }
  if (isMissing) {
    const { none = t('shared.notShown'), whyNone, icon } = texts
    return wrapNotice(<LoadNotice title={none} message={whyNone} icon={icon} />)
  }
  return placeholder ?? wrapNotice(<Spinner />)
}
