import { useEffect, useMemo } from 'react'
import { Pressable, StyleSheet } from 'react-native'
import { useActiveProfile } from '@/Core/ActiveProfile/ActiveProfile'
import { useClose } from '@/Core/Navigation/routes'
import { serverNow } from '@/Core/Network'
import { showToast } from '@/Platform/dialogs/toast'
import { pickMedia } from '@/Platform/photos/mediaPicker'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { Card, SecondaryText } from '@/Presentation/Components/Cards/Card'
import { DateField } from '@/Presentation/Components/Form/DateField'
import { Field, type FieldState } from '@/Presentation/Components/Form/Field'
import { TextField } from '@/Presentation/Components/Form/TextField'
import type { PersistedForm } from '@/Presentation/Components/Form/usePersistedForm'
import { useSubmit } from '@/Presentation/Components/Form/useSubmit'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { joinTexts } from '@/Presentation/Components/Texts/joinTexts'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { ContestFormat } from '@/Services/Contests/contest'
import { notifyContestChange } from '@/Services/Contests/entryOnItsWay'
import { isCreateInFlight } from '@/Services/idempotentCreate'
import { ContestCover } from './contestParts'
import { FormatCards } from './FormatCards'
import { PrizeFields } from './PrizeFields'
import {
  addDays,
  contestSubmitter,
  endOfDay,
  type NewContestForm,
  previousContestIdStore,
} from './submitContest'
import type { ContestHosts } from './useContestHosts'

/** Counts from the server's time, as the server decides when a contest ends. */
const daysFromNow = (days: number) => addDays(new Date(serverNow()), days)

export const emptyContest = (): NewContestForm => ({
  title: '',
  description: '',
  contact: '',
  website: '',
  allowedTypes: 'ALL',
  endDate: daysFromNow(7).toISOString(),
  prizes: ['', '', ''],
})

interface ContestFormProps {
  hosts: ContestHosts
  draft: PersistedForm<NewContestForm>
  onSending(isSending: boolean): void
}

export function ContestForm({ hosts, draft, onSending }: ContestFormProps) {
  const { t } = useTranslation()
  const close = useClose()
  const { activeProfile } = useActiveProfile()
  const { hostPage } = hosts
  /** The name of the acting page if it cannot host a contest: the person hosts it instead. */
  const ineligiblePageName =
    !hostPage && activeProfile.type === 'page' ? activeProfile.page.name : undefined
  const { form, edit } = draft
  const { title, description, contact, website, allowedTypes, prizes, cover } = form
  const endDate = new Date(form.endDate)

  const submitContest = useMemo(() => contestSubmitter(hostPage?.id), [hostPage?.id])
  const submit = useSubmit({
    values: form,
    validate: () => ({
      cover: !cover && t('contest.form.needsCover'),
      title: !title.trim() && t('contest.form.needsTitle'),
      description: !description.trim() && t('contest.form.needsDescription'),
      endDate: endOfDay(endDate) <= daysFromNow(0) && t('contest.form.needsFuture'),
      contact: !contact.trim() && t('contest.form.needsContact'),
      prizes: !prizes.some((prize) => prize.trim()) && t('contest.form.needsPrize'),
    }),
    send: () => submitContest(form),
    onSuccess() {
      // Keep the draft while a changed version of it is still being sent.
      if (!isCreateInFlight(previousContestIdStore(hostPage?.id))) draft.forget()
      // The person may have left the form and be looking at the contest list already: refetch it.
      notifyContestChange()
      showToast({
        title: t('contest.form.submitted'),
        message: ineligiblePageName
          ? t('contest.form.submittedAsYou', { page: ineligiblePageName })
          : t('contest.form.submittedHint'),
        preset: 'done',
      })
      close()
    },
    failureTitle: t('contest.form.failed'),
    unknownOutcomeDialog: [t('shared.unclear'), t('shared.tryAgainSafely')],
  })
  useEffect(() => onSending(submit.busy), [onSending, submit.busy])

  return (
    <Card style={styles.form}>
      {ineligiblePageName && (
        <SecondaryText>{t('contest.form.asYou', { page: ineligiblePageName })}</SecondaryText>
      )}
      <CoverField {...submit.field('cover')} cover={cover} onPick={(cover) => edit({ cover })} />
      <TextField
        {...submit.field('title')}
        label={t('contest.form.name')}
        required
        placeholder={t('contest.form.nameExample')}
        autoCapitalize="sentences"
        maxLength={100}
        value={title}
        onChangeText={(title) => edit({ title })}
      />
      <TextField
        {...submit.field('description')}
        label={t('contest.form.description')}
        required
        placeholder={t('contest.form.descriptionExample')}
        autoCapitalize="sentences"
        multiline
        value={description}
        onChangeText={(description) => edit({ description })}
      />
      <Field label={t('contest.form.format')}>
        <FormatCards
          chosen={allowedTypes}
          onChoose={(allowedTypes: ContestFormat) => edit({ allowedTypes })}
        />
      </Field>
      <DateField
        {...submit.field('endDate')}
        label={t('contest.form.endDate')}
        hint={t('contest.form.endDateHint')}
        value={endDate}
        min={daysFromNow(1)}
        onChange={(day) => edit({ endDate: day.toISOString() })}
      />
      <TextField
        {...submit.field('contact')}
        label={t('contest.form.contact')}
        required
        placeholder={t('contest.form.contactExample')}
        keyboardType="email-address"
        maxLength={100}
        value={contact}
        onChangeText={(contact) => edit({ contact })}
      />
      <TextField
        label={t('contest.form.website')}
        placeholder={t('contest.form.websiteExample')}
        keyboardType="url"
        value={website}
        onChangeText={(website) => edit({ website })}
      />
      <PrizeFields
        {...submit.field('prizes')}
        prizes={prizes}
        onChange={(prizes) => edit({ prizes })}
      />
      <CommonButton label={t('contest.form.submit')} loading={submit.busy} onPress={submit.press} />
    </Card>
  )
}

interface CoverFieldProps extends FieldState {
  cover?: string
  onPick(url: string): void
}

function CoverField({ cover, onPick, ...fieldState }: CoverFieldProps) {
  const palette = useDravikTheme()
  const { RWidth } = useResponsiveSize()
  const { t } = useTranslation()
  const pick = async () => {
    const photos = await pickMedia({ kinds: 'photos' }).catch(() => null)
    if (photos?.[0]) onPick(photos[0].address)
  }
  const label = t(cover ? 'contest.form.changeCover' : 'contest.form.addCover')
  return (
    <Field {...fieldState} label={label} required>
      <Pressable
        role="button"
        aria-label={joinTexts(label, t('contest.form.coverHint'))}
        onPress={pick}
        style={({ pressed }) => [
          styles.cover,
          {
            height: RWidth * 0.42,
            borderColor: fieldState.error ? palette.errorText : 'transparent',
          },
          pressed && styles.pressed,
        ]}
      >
        <ContestCover url={cover} />
        <Icon name="image-outline" size={32} color="white" />
        <CommonTypography variant="small" textStyle={styles.hint}>
          {t('contest.form.coverHint')}
        </CommonTypography>
      </Pressable>
    </Field>
  )
}

const styles = StyleSheet.create({
  form: { gap: 18 },
  cover: {
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    padding: 12,
    borderWidth: 2,
    borderRadius: 16,
    overflow: 'hidden',
  },
  hint: { color: 'white', textAlign: 'center' },
  pressed: { opacity: 0.8 },
})
