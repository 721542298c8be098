import { useState } from 'react'
import { Sheet } from '@/Platform/dialogs/Sheet'
import { SheetRow, SheetTitle, useSheetHeight } from '@/Presentation/Components/Rows/SheetRow'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { Conversation } from '@/Services/Messages/records'
import { EMPTY_REPORT, ReportForm } from './ReportForm'

interface ConversationMenuProps {
  visible: boolean
  conversation: Conversation
  onToggleBlock(): void
  onClose(): void
}

/** The menu to block, unblock or report the other person or page. */
export function ConversationMenu({
  visible,
  conversation,
  onToggleBlock,
  onClose,
}: ConversationMenuProps) {
  const heightForRows = useSheetHeight()
  const { t } = useTranslation()
  const [isReporting, setReporting] = useState(false)
  // Kept here, as the form unmounts when the sheet is swiped away.
  const [report, setReport] = useState(EMPTY_REPORT)
  const [wasVisible, setWasVisible] = useState(visible)
  if (visible !== wasVisible) {
    setWasVisible(visible)
    if (visible) setReporting(false)
  }
  const isBlocked = conversation.status === 'blocked'
  return (
    <Sheet
      visible={visible}
      onClose={onClose}
      heights={[isReporting ? heightForRows(0, 430) : heightForRows(2)]}
      testID="conversation-menu"
    >
      {isReporting ? (
        <ReportForm
          conversation={conversation}
          report={report}
          onChange={setReport}
          onClose={onClose}
        />
      ) : (
        <>
          <SheetTitle title={conversation.peerName || t('messages.unknownPeer')} />
          <SheetRow
            icon={isBlocked ? 'checkmark-circle-outline' : 'ban-outline'}
            label={t(isBlocked ? 'messages.unblock' : 'messages.block')}
            onPress={() => {
              onClose()
              onToggleBlock()
            }}
          />
          <SheetRow
            icon="flag-outline"
            label={t('messages.report')}
            hasArrow
            onPress={() => setReporting(true)}
          />
        </>
      )}
    </Sheet>
  )
}
