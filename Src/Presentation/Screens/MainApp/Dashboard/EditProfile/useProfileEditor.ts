import { useClose } from '@/Core/Navigation/routes'
import { extractApiErrorMessage, isFinalRefusal } from '@/Core/Network'
import type { AnyRecord } from '@/Core/records'
import { createDraftStore } from '@/Core/Storage/unsent'
import { showAlert } from '@/Platform/dialogs/alert'
import type { PickedMedia } from '@/Platform/photos/mediaPicker.types'
import { usePersistedForm } from '@/Presentation/Components/Form/usePersistedForm'
import { FieldError, useSubmit } from '@/Presentation/Components/Form/useSubmit'
import { useConfirmClose } from '@/Presentation/Hooks/useConfirmClose'
import { completePlace } from '@/Presentation/Location/placeValue'
import { pickProfileMedia } from '@/Presentation/Profile/pickProfileMedia'
import type { OwnRecord } from '@/Presentation/Profile/useOwnRecord'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import {
  applyEdits,
  coordinatesOf,
  type EditForm,
  findProblem,
  isChanged,
  MAX_BIO_LENGTH,
  toEditForm,
} from './editForm'
import { saveProfile, saveUsername } from './saveProfile'

export const EARLIEST_BIRTH = new Date(1900, 0, 1)

export interface EditedProfile {
  ownRecord: OwnRecord
  loadedRecord: AnyRecord
}

/** Only the edited fields: the others follow the profile's record when it changes. */
interface Edits extends Partial<EditForm> {
  picture?: PickedMedia
}

const profileDrafts = createDraftStore('profiles')
const NO_EDITS: Edits = {}

/** The form with the unsaved changes to a profile, and the actions to save or discard them. */
export function useProfileEditor({ ownRecord, loadedRecord }: EditedProfile) {
  const { t, language } = useTranslation()
  const close = useClose()
  const { isPage } = ownRecord.owner
  const original = toEditForm(loadedRecord, isPage)
  const isWorthKeeping = ({ picture, ...edits }: Edits) =>
    picture !== undefined || isChanged(original, applyEdits(original, edits))
  const draft = usePersistedForm({
    store: profileDrafts,
    storageKey: ownRecord.profileKey,
    empty: NO_EDITS,
    files: ['picture'],
    isWorthKeeping,
  })
  const { picture, ...edits } = draft.form
  const form = applyEdits(original, edits)
  const hasChanges = isWorthKeeping(draft.form)
  const edit = (fields: Partial<EditForm>) =>
    // Adding a floor to an address keeps its coordinates: `applyEdits` alone would clear them.
    draft.edit('location' in fields ? { ...coordinatesOf(form), ...fields } : fields)

  const problemTexts = {
    name: () => t('editProfile.nameMissing'),
    username: () => t('settingsScreen.alerts.invalidUsernameMessage'),
    bio: () => t('editProfile.bioTooLongMessage', { most: formatDigits(MAX_BIO_LENGTH, language) }),
  }
  const submit = useSubmit<keyof EditForm, unknown>({
    values: edits,
    validate() {
      const problem = findProblem(original, form)
      return { [problem ?? 'name']: problem && problemTexts[problem]() }
    },
    async send() {
      const sentDraft = profileDrafts.read(ownRecord.profileKey)
      const place =
        form.location !== original.location && form.location.trim() ? await completePlace(form) : {}
      const saveOptions = {
        owner: ownRecord.owner,
        original,
        form: { ...form, ...place },
        picture,
        onSaved: ownRecord.applyResponse,
      }
      await saveUsername(saveOptions).catch((error) => {
        if (!isFinalRefusal(error)) throw error
        const reason = extractApiErrorMessage(error, t('editProfile.usernameNotSaved'))
        throw new FieldError({ username: reason })
      })
      await saveProfile(saveOptions)
      return sentDraft
    },
    async onSuccess(sentDraft) {
      // Keep the draft if it was edited in a reopened form while this one was being saved.
      if (profileDrafts.read(ownRecord.profileKey) === sentDraft) draft.forget()
      await showAlert(
        t('editProfile.saved'),
        t(isPage ? 'editProfile.pageSaved' : 'editProfile.profileSaved'),
      )
      close()
    },
    failureTitle: t('settingsScreen.alerts.errorTitle'),
  })
  const leave = useConfirmClose(
    hasChanges &&
      !submit.busy && {
        title: t('editProfile.discard'),
        message: t('editProfile.discardMessage'),
        button: t('editProfile.discardNow'),
      },
    () => {
      // Keep the draft while it is being sent: the request may still fail.
      if (!submit.busy) draft.forget()
    },
  )

  async function choosePicture() {
    const media = await pickProfileMedia(
      isPage,
      t(isPage ? 'editProfile.pictureNotRead' : 'editProfile.mediaNotRead'),
    )
    if (media) await draft.edit({ picture: media })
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
