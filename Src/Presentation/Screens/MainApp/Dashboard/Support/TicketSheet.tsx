import { StyleSheet, View } from 'react-native'
import { isFinalRefusal } from '@/Core/Network'
import type { Id } from '@/Core/types'
import { showAlert } from '@/Platform/dialogs/alert'
import { Sheet, SheetScroll } from '@/Platform/dialogs/Sheet'
import { GrowingInput } from '@/Platform/touch/GrowingInput'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { SecondaryText } from '@/Presentation/Components/Cards/Card'
import { useSubmit } from '@/Presentation/Components/Form/useSubmit'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { getTypographyVariants } from '@/Presentation/Theme/typography'
import { useTranslation } from '@/Presentation/Translations/translator'
import { sendNote } from '@/Services/Support/sendTicket'
import type { SupportTicket, SupportTicketNote } from '@/Services/Support/tickets'
import { storeUnsentNote, useUnsentNote } from '@/Services/Support/unsentTickets'
import { TopicBadge } from './TicketCard'
import { ticketDay } from './ticketDay'
import { getStatusStyle, isOpenTicket, pickColour } from './ticketStyles'

interface TicketSheetProps {
  visible: boolean
  ticket?: SupportTicket
  onClose(): void
  onNote(ticketId: Id, note: SupportTicketNote): void
  /** The server refused the note, and gave this reason. */
  onRefused(ticketId: Id, reason: string): void
}

/** One ticket with its conversation, and a field to reply while it is open. */
export function TicketSheet({ visible, ticket, onClose, ...callbacks }: TicketSheetProps) {
  const { t } = useTranslation()
  return (
    <Sheet
      visible={visible && ticket !== undefined}
      onClose={onClose}
      heights={['92%']}
      // Otherwise the conversation could not scroll to its end while the sheet opens.
      dragContent={false}
      title={t('support.title')}
    >
      {ticket && (
        <>
          <Conversation ticket={ticket} />
          {isOpenTicket(ticket) && <NoteField key={ticket.id} ticket={ticket} {...callbacks} />}
        </>
      )}
    </Sheet>
  )
}

function Conversation({ ticket }: { ticket: SupportTicket }) {
  const { t, language } = useTranslation()
  const palette = useDravikTheme()
  const statusStyle = getStatusStyle(ticket.status)
  const colour = pickColour(statusStyle, palette)
  const status = statusStyle.label ? t(statusStyle.label) : ticket.status
  return (
    <SheetScroll followsEnd={ticket.notes.length > 0} contentContainerStyle={styles.content}>
      <TopicBadge tag={ticket.tag} />
      <View style={[styles.status, { backgroundColor: `${colour}1F` }]}>
        <Icon name="information-circle-outline" size={20} color={colour} />
        <CommonTypography fontFamily="Medium" textStyle={{ color: colour }}>
          {t('support.details.status', { status })}
        </CommonTypography>
      </View>
      <CommonTypography role="heading" fontFamily="Bold">
        {t('support.details.issue')}
      </CommonTypography>
      <CommonTypography textStyle={styles.text}>{ticket.description}</CommonTypography>
      <SecondaryText>
        {t('support.details.submitted', { date: ticketDay(ticket.createdAt, language) })}
      </SecondaryText>
      {ticket.notes.length > 0 && (
        <>
          <View style={[styles.divider, { backgroundColor: palette.line }]} />
          <CommonTypography role="heading" fontFamily="Bold">
            {t('support.details.conversation')}
          </CommonTypography>
          {ticket.notes.map((note) => (
            <Bubble key={note.id} note={note} />
          ))}
        </>
      )}
    </SheetScroll>
  )
}

function Bubble({ note }: { note: SupportTicketNote }) {
  const { t, language } = useTranslation()
  const palette = useDravikTheme()
  const { isStaff, message, createdAt } = note
  const background = isStaff ? `${palette.primary}1A` : palette.base_400
  return (
    <View
      style={[styles.bubble, isStaff ? styles.theirs : styles.own, { backgroundColor: background }]}
    >
      {isStaff && (
        <CommonTypography variant="small" fontFamily="Bold" color="primaryText">
          {t('support.details.team')}
        </CommonTypography>
      )}
      <CommonTypography textStyle={styles.text}>{message}</CommonTypography>
      <CommonTypography variant="small" color="secondaryContent" textStyle={styles.date}>
        {ticketDay(createdAt, language)}
      </CommonTypography>
    </View>
  )
}

type NoteFieldProps = Required<Pick<TicketSheetProps, 'ticket' | 'onNote' | 'onRefused'>>

function NoteField({ ticket, onNote, onRefused }: NoteFieldProps) {
  const { t } = useTranslation()
  const palette = useDravikTheme()
  const text = useUnsentNote(ticket.id)
  const submit = useSubmit({
    send: () => sendNote(ticket.id, text),
    onSuccess: (note) => onNote(ticket.id, note),
    onFailure(reason, { error, isOutcomeUnknown }) {
      if (isFinalRefusal(error)) onRefused(ticket.id, reason)
      else if (isOutcomeUnknown) void showAlert(t('shared.unclear'), t('shared.tryAgainSafely'))
      else void showAlert(t('support.details.failed'), reason)
    },
  })
  return (
    <View style={[styles.bar, { borderColor: palette.line }]}>
      <View style={[styles.field, { backgroundColor: palette.surface4 }]}>
        <GrowingInput
          value={text}
          onChangeText={(newText) => storeUnsentNote(ticket.id, newText)}
          editable={!submit.busy}
          aria-label={t('support.details.addNote')}
          placeholder={t('support.details.noteHint')}
          placeholderTextColor={palette.secondaryContent}
          selectionColor={palette.primary}
          style={[getTypographyVariants('Regular', palette).regular, styles.input]}
        />
      </View>
      <RoundButton
        icon="send"
        label={t('support.details.send')}
        size={42}
        color="on_primary"
        background="primary"
        busy={submit.busy}
        disabled={submit.busy || !text.trim()}
        onPress={() => void submit.press()}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  content: { gap: 12, paddingHorizontal: 20, paddingTop: 8, paddingBottom: 24 },
  status: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: 14,
    paddingVertical: 12,
    borderRadius: 12,
  },
  text: { lineHeight: 23 },
  divider: { height: 1, marginVertical: 4 },
  bubble: { gap: 4, maxWidth: '80%', paddingHorizontal: 14, paddingVertical: 10, borderRadius: 16 },
  theirs: { alignSelf: 'flex-start', borderTopLeftRadius: 4 },
  own: { alignSelf: 'flex-end', borderTopRightRadius: 4 },
  date: { textAlign: 'right' },
  bar: {
    flexDirection: 'row',
    alignItems: 'flex-end',
    gap: 8,
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderTopWidth: 1,
  },
  field: { flex: 1, borderRadius: 21 },
  input: {
    minHeight: 42,
    maxHeight: 100,
    paddingVertical: 10,
    paddingHorizontal: 16,
    textAlignVertical: 'center',
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
})
