import { Pressable, ScrollView, StyleSheet, View } from 'react-native'
import { showAlert } from '@/Platform/dialogs/alert'
import { Sheet, SheetScroll } from '@/Platform/dialogs/Sheet'
import { loadableUrl } from '@/Platform/files/files'
import { Picture } from '@/Platform/photos/Picture'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { SmallButton } from '@/Presentation/Components/Buttons/SmallButton'
import { SecondaryText } from '@/Presentation/Components/Cards/Card'
import { ProgressBar } from '@/Presentation/Components/Cards/Figures'
import { ChoiceChips } from '@/Presentation/Components/Choices/ChoiceChips'
import { TextField } from '@/Presentation/Components/Form/TextField'
import { useSubmit } from '@/Presentation/Components/Form/useSubmit'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { SheetTitle } from '@/Presentation/Components/Rows/SheetRow'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { sendTicket } from '@/Services/Support/sendTicket'
import { attachmentsOf, readTicketDraft } from '@/Services/Support/unsentTickets'
import { TOPICS, topicKeys } from './ticketStyles'
import { MAX_PHOTOS, type TicketForm } from './useTicketDraft'

interface NewTicketSheetProps {
  visible: boolean
  form: TicketForm
  onClose(): void
}

/** The form for a new support ticket. Its draft is kept when the sheet is closed. */
export function NewTicketSheet({ visible, form, onClose }: NewTicketSheetProps) {
  const { t, language } = useTranslation()
  const { draft, edit, draftKey } = form
  const submit = useSubmit({
    values: draft,
    validate: () => ({ description: !draft.description.trim() && t('support.form.describe') }),
    send: () => sendTicket(draftKey, draft),
    onFailure: (reason) =>
      void showAlert(
        t('support.form.failed'),
        readTicketDraft(draftKey)?.former ? t('support.form.unclear') : reason,
      ),
  })
  const { percent } = form
  const busy = submit.busy || percent !== undefined
  const title = t('support.form.title')
  return (
    <Sheet visible={visible} onClose={onClose} heights={['92%']} title={title}>
      <SheetTitle title={title} />
      <SheetScroll contentContainerStyle={{ paddingBottom: 24 }}>
        <View style={[styles.form, busy && styles.busy]}>
          <View style={styles.topics}>
            <Label text={t('support.form.topic')} />
            <View style={styles.band}>
              <ChoiceChips
                isScrollable
                label={t('support.form.topic')}
                options={topicKeys.map((value) => ({
                  value,
                  text: t(`support.topics.${value}`),
                  icon: TOPICS[value].icon,
                }))}
                chosen={topicKeys.find((topic) => topic === draft.tag)}
                onChoose={(tag) => edit({ tag })}
              />
            </View>
            {draft.tag === 'DELETE_ACCOUNT' && (
              <SecondaryText>{t('support.form.deletesNothing')}</SecondaryText>
            )}
          </View>
          <TextField
            label={t('support.form.description')}
            placeholder={t('support.form.descriptionHint')}
            autoCapitalize="sentences"
            autoCorrect
            multiline
            value={draft.description}
            onChangeText={(description) => edit({ description })}
            {...submit.field('description')}
          />
          <Photos form={form} />
          <Video form={form} />
        </View>
        <View style={styles.end}>
          {draft.former && !busy && <SecondaryText>{t('support.form.unclear')}</SecondaryText>}
          {percent !== undefined && attachmentsOf(draft).length > 0 ? (
            <>
              <SecondaryText>
                {formatDigits(t('support.form.sending', { percent }), language)}
              </SecondaryText>
              <ProgressBar percent={percent} />
            </>
          ) : (
            <CommonButton
              label={t('support.form.submit')}
              loading={busy}
              disabled={form.isAddingPhotos || form.isAddingVideo}
              onPress={() => void submit.press()}
            />
          )}
        </View>
      </SheetScroll>
    </Sheet>
  )
}

const Label = ({ text }: { text: string }) => (
  <CommonTypography variant="semiRegular" fontFamily="Medium" style={styles.label}>
    {text}
  </CommonTypography>
)

function Photos({ form }: { form: TicketForm }) {
  const { t, language } = useTranslation()
  const { photos } = form.draft
  const counts = { count: photos.length, most: MAX_PHOTOS }
  return (
    <View style={styles.files}>
      <View style={styles.head}>
        <Label text={formatDigits(t('support.form.photos', counts), language)} />
        <SmallButton
          icon="image-outline"
          label={t('support.form.addPhoto')}
          isBusy={form.isAddingPhotos}
          disabled={photos.length >= MAX_PHOTOS}
          onPress={() => void form.addPhotos()}
        />
      </View>
      {photos.length > 0 && (
        <ScrollView horizontal contentContainerStyle={styles.photos}>
          {photos.map(({ uri }, i) => (
            <View key={uri}>
              <Picture source={loadableUrl(uri)} style={styles.photo} />
              <Pressable
                role="button"
                accessibilityLabel={formatDigits(
                  t('support.form.removePhoto', { number: i + 1 }),
                  language,
                )}
                hitSlop={10}
                onPress={() => form.removePhoto(uri)}
                style={styles.remove}
              >
                <Icon name="close" size={16} color="white" />
              </Pressable>
            </View>
          ))}
        </ScrollView>
      )}
    </View>
  )
}

function Video({ form }: { form: TicketForm }) {
  const { t, language } = useTranslation()
  const palette = useDravikTheme()
  const { video } = form.draft
  const seconds = Math.round(video?.duration ?? 0)
  return (
    <View style={styles.files}>
      <View style={styles.head}>
        <Label text={t('support.form.video')} />
        <SmallButton
          icon="videocam-outline"
          label={t(`support.form.${video ? 'selected' : 'addVideo'}`)}
          isBusy={form.isAddingVideo}
          disabled={video !== undefined}
          onPress={() => void form.addVideo()}
        />
      </View>
      {video && (
        <View style={[styles.video, { backgroundColor: palette.base_400 }]}>
          <Icon name="videocam" size={20} color={palette.primary} />
          <CommonTypography variant="semiRegular" numberOfLines={1} style={styles.label}>
            {video.name}
          </CommonTypography>
          <CommonTypography variant="small" color="secondaryContent">
            {formatDigits(t('support.form.seconds', { count: seconds }), language)}
          </CommonTypography>
          <RoundButton
            icon="close"
            label={t('support.form.removeVideo')}
            size={36}
            onPress={form.removeVideo}
          />
        </View>
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  form: { gap: 20, paddingHorizontal: 20 },
  busy: { opacity: 0.6, pointerEvents: 'none' },
  topics: { gap: 4 },
  // Cancels the form's padding: the chips scroll from edge to edge.
  band: { marginHorizontal: -20 },
  // Not `flex: 1`: it would collapse in a column.
  label: { flexGrow: 1, flexShrink: 1 },
  files: { gap: 10 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  photos: { gap: 12, paddingTop: 6, paddingRight: 8 },
  photo: { width: 80, height: 80, borderRadius: 12 },
  remove: {
    position: 'absolute',
    top: -6,
    right: -6,
    alignItems: 'center',
    justifyContent: 'center',
    width: 24,
    height: 24,
    borderRadius: 12,
    backgroundColor: '#1F2430',
  },
  video: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingLeft: 14,
    paddingRight: 4,
    borderRadius: 12,
  },
  end: { gap: 12, paddingHorizontal: 20, paddingTop: 24 },
})
