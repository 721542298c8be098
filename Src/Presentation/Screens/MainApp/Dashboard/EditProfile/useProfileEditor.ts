import { useClose } from '@/Core/Navigation/routes'
import type { AnyRecord } from '@/Core/records'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { createDraftStore } from '@/Core/Storage/unsent'
import { showAlert } from '@/Platform/dialogs/alert'
import type { PickedMedia } from '@/Platform/photos/mediaPicker.types'
import { usePersistedForm } from '@/Presentation/Components/Form/usePersistedForm'
import { useSubmit } from '@/Presentation/Components/Form/useSubmit'
import { useConfirmClose } from '@/Presentation/Hooks/useConfirmClose'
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
import { saveProfile } from './saveProfile'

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

/** By profile: the draft that is being saved, or the last one if it was changed and saved again. */
const savesInFlight = new Map<string, { draft: unknown; result: Promise<unknown> }>()
onSignOut('clear', () => savesInFlight.clear())

/** Saves a draft, or waits for its save in flight: the form may have been closed and reopened. */
async function saveOnce(profileKey: string, draft: unknown, save: () => Promise<unknown>) {
  if (savesInFlight.get(profileKey)?.draft !== draft)
    savesInFlight.set(profileKey, { draft, result: save() })
  const current = savesInFlight.get(profileKey)
  try {
    await current?.result
  } finally {
    if (savesInFlight.get(profileKey) === current) savesInFlight.delete(profileKey)
  }
}

/** The form with the unsaved changes to a profile, and the actions to save or discard them. */
export function useProfileEditor({ ownRecord, loadedRecord }: EditedProfile) {
  const { t, language } = useTranslation()
  const close = useClose()
  const { profileKey } = ownRecord
  const { isPage } = ownRecord.owner
  const original = toEditForm(loadedRecord, isPage)
  const isWorthKeeping = ({ picture, ...edits }: Edits) =>
    picture !== undefined ||
    isChanged(original, applyEdits(original, edits)) ||
    // The edits may take back what is being saved.
    savesInFlight.has(profileKey)
  const draft = usePersistedForm({
    store: profileDrafts,
    storageKey: profileKey,
    empty: NO_EDITS,
    files: ['picture'],
    formInFlight: () => savesInFlight.get(profileKey)?.draft,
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
      const sentDraft = profileDrafts.read(profileKey)
      const usernameNotSaved = t('editProfile.usernameNotSaved')
      await saveOnce(profileKey, sentDraft, () =>
        saveProfile({ ownRecord, loadedRecord, edits, picture, usernameNotSaved }),
      )
      return sentDraft
    },
    async onSuccess(sentDraft) {
      // Keep the draft if it was edited in a reopened form while this one was being saved.
      if (profileDrafts.read(profileKey) === sentDraft) draft.forget()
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
      if (submit.busy) return
      const save = savesInFlight.get(profileKey)
      // Keep what a closed form is still saving: that may fail.
      if (save) profileDrafts.keep(profileKey, save.draft)
      else draft.forget()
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
