import { useState } from 'react'
import { useClose } from '@/Core/Navigation/routes'
import { extractApiErrorMessage } from '@/Core/Network'
import type { AnyRecord } from '@/Core/records'
import { showAlert } from '@/Platform/dialogs/alert'
import { pickDate } from '@/Platform/dialogs/datePicker'
import type { PickedMedia } from '@/Platform/photos/mediaPicker.types'
import { getAdultMaximumDate, normalizeDateOfBirth } from '@/Presentation/Components/Form/birthDate'
import { useLeaving } from '@/Presentation/Hooks/useLeaving'
import { pickProfileMedia } from '@/Presentation/Profile/pickProfileMedia'
import type { OwnRecord } from '@/Presentation/Profile/useOwnRecord'
import { inDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { birthDateOf, type EditForm, formOf, isChanged, LONGEST_BIO, problemWith } from './editForm'
import { saveProfile, saveUsername } from './saveProfile'

const EARLIEST_BIRTH = new Date(1900, 0, 1)

export interface EditedProfile {
  own: OwnRecord
  value: AnyRecord
}

/** What the person has changed, and what becomes of it. */
export function useProfileEditor({ own, value }: EditedProfile) {
  const { t, language } = useTranslation()
  const close = useClose()
  const { isPage } = own.owner
  // Only what the person has touched is held here: the rest follows the record when it changes.
  const [edited, setEdited] = useState<Partial<EditForm>>({})
  const [picture, setPicture] = useState<PickedMedia>()
  const [isSaving, setSaving] = useState(false)

  const before = formOf(value, isPage)
  const form = { ...before, ...edited }
  const hasChanges = picture !== undefined || isChanged(before, form)
  const edit = (fields: Partial<EditForm>) => setEdited((latest) => ({ ...latest, ...fields }))

  const leave = useLeaving(
    hasChanges &&
      !isSaving && {
        title: t('editProfile.discard'),
        message: t('editProfile.discardMessage'),
        yes: t('editProfile.discardNow'),
      },
  )

  const tellProblem = (problem: ReturnType<typeof problemWith>) => {
    if (problem === 'name') {
      return showAlert(t('editProfile.required'), t('editProfile.nameMissing'))
    }
    if (problem === 'username') {
      return showAlert(
        t('settingsScreen.alerts.invalidUsernameTitle'),
        t('settingsScreen.alerts.invalidUsernameMessage'),
      )
    }
    const most = inDigits(LONGEST_BIO, language)
    return showAlert(t('editProfile.bioTooLong'), t('editProfile.bioTooLongMessage', { most }))
  }

  async function save() {
    const problem = problemWith(before, form)
    if (problem) return tellProblem(problem)
    setSaving(true)
    const changes = { owner: own.owner, before, form, picture, onArrived: own.takeOver }
    let failed = [t('editProfile.username'), t('editProfile.usernameNotSaved')] as const
    try {
      await saveUsername(changes)
      failed = [t('settingsScreen.alerts.errorTitle'), t('editProfile.notSavedMessage')]
      await saveProfile(changes)
    } catch (error) {
      const [title, otherwise] = failed
      return showAlert(title, extractApiErrorMessage(error, otherwise))
    } finally {
      setSaving(false)
    }
    setEdited({})
    setPicture(undefined)
    const done = t(isPage ? 'editProfile.pageSaved' : 'editProfile.profileSaved')
    await showAlert(t('editProfile.saved'), done)
    close()
  }

  async function chooseBirthDate() {
    const latest = getAdultMaximumDate()
    const day = await pickDate({
      mode: 'date',
      value: normalizeDateOfBirth(form.birthDate) ?? latest,
      min: EARLIEST_BIRTH,
      max: latest,
      title: t('editProfile.chooseBirthDate'),
    })
    if (day && day <= latest) edit({ birthDate: birthDateOf(day) })
  }

  async function choosePicture() {
    const media = await pickProfileMedia(
      isPage,
      t(isPage ? 'editProfile.pictureNotRead' : 'editProfile.mediaNotRead'),
    )
    if (media) setPicture(media)
  }

  return {
    form,
    edit,
    picture,
    isSaving,
    hasChanges,
    save,
    leave,
    chooseBirthDate,
    choosePicture,
  }
}
