import { useEffect, useState } from 'react'
import { useClose } from '@/Core/Navigation/routes'
import { extractApiErrorMessage, isRefusal } from '@/Core/Network'
import type { AnyRecord } from '@/Core/records'
import { showAlert } from '@/Platform/dialogs/alert'
import type { PickedMedia } from '@/Platform/photos/mediaPicker.types'
import { FieldProblem, useSubmit } from '@/Presentation/Components/Form/useSubmit'
import { useLeaving } from '@/Presentation/Hooks/useLeaving'
import { settlePlace } from '@/Presentation/Location/placeValue'
import { pickProfileMedia } from '@/Presentation/Profile/pickProfileMedia'
import type { OwnRecord } from '@/Presentation/Profile/useOwnRecord'
import { inDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { type EditForm, editFormOf, isChanged, LONGEST_BIO, problemWith } from './editForm'
import { forgetEdits, keepEdits, readKeptEdits } from './keptEdits'
import { saveProfile, saveUsername } from './saveProfile'

export const EARLIEST_BIRTH = new Date(1900, 0, 1)

export interface EditedProfile {
  own: OwnRecord
  value: AnyRecord
}

/** What the person has changed, and what becomes of it. */
export function useProfileEditor({ own, value }: EditedProfile) {
  const { t, language } = useTranslation()
  const close = useClose()
  const { isPage } = own.owner
  const { scope } = own
  // Only what the person has touched is held here: the rest follows the record when it changes.
  const [edited, setEdited] = useState(() => readKeptEdits(scope))
  const [picture, setPicture] = useState<PickedMedia>()

  const before = editFormOf(value, isPage)
  const form = { ...before, ...edited }
  const hasEdits = isChanged(before, form)
  const hasChanges = picture !== undefined || hasEdits
  const { latitude, longitude, pickedPlace } = form
  useEffect(() => {
    if (hasEdits) keepEdits(scope, edited, { latitude, longitude, pickedPlace })
    else forgetEdits(scope)
  }, [scope, hasEdits, edited, latitude, longitude, pickedPlace])
  const edit = (fields: Partial<EditForm>) => setEdited((latest) => ({ ...latest, ...fields }))

  const textOf = {
    name: () => t('editProfile.nameMissing'),
    username: () => t('settingsScreen.alerts.invalidUsernameMessage'),
    bio: () => t('editProfile.bioTooLongMessage', { most: inDigits(LONGEST_BIO, language) }),
  }
  const submit = useSubmit<keyof EditForm, void>({
    values: edited,
    check() {
      const problem = problemWith(before, form)
      return { [problem ?? 'name']: problem && textOf[problem]() }
    },
    async send() {
      const place =
        form.location !== before.location && form.location.trim() ? await settlePlace(form) : {}
      if (!place) throw new FieldProblem({ location: t('places.nothingFound') })
      const changes = {
        owner: own.owner,
        before,
        form: { ...form, ...place },
        picture,
        onArrived: own.takeOver,
      }
      await saveUsername(changes).catch((error) => {
        if (!isRefusal(error)) throw error
        const why = extractApiErrorMessage(error, t('editProfile.usernameNotSaved'))
        throw new FieldProblem({ username: why })
      })
      await saveProfile(changes)
    },
    async done() {
      forgetEdits(scope)
      setEdited({})
      setPicture(undefined)
      await showAlert(
        t('editProfile.saved'),
        t(isPage ? 'editProfile.pageSaved' : 'editProfile.profileSaved'),
      )
      close()
    },
    failure: t('settingsScreen.alerts.errorTitle'),
  })
  const leave = useLeaving(
    hasChanges &&
      !submit.busy && {
        title: t('editProfile.discard'),
        message: t('editProfile.discardMessage'),
        yes: t('editProfile.discardNow'),
      },
    () => {
      // What is on its way may still come back.
      if (!submit.busy) forgetEdits(scope)
    },
  )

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
    isSaving: submit.busy,
    hasChanges,
    save: submit.press,
    field: submit.field,
    leave,
    choosePicture,
  }
}
