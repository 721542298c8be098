/*
 * Renders a row for each entry of REPORT_REASONS, in that order; a press only hands the reason
 * back, and the parent decides which step follows.
 */
import { SheetRow } from '@/Presentation/Components/Rows/SheetRow'
import { useTranslation } from '@/Presentation/Translations/translator'
import { REPORT_REASONS, type ReportReason } from './reportReasons'

export function ReasonRows({ onChoose }: { onChoose(reason: ReportReason): void }) {
  const { t } = useTranslation()
  return REPORT_REASONS.map((reason) => (
    <SheetRow
      key={reason}
      hasArrow
      label={t(`report.reasons.${reason}`)}
      onPress={() => onChoose(reason)}
    />
  ))
}
