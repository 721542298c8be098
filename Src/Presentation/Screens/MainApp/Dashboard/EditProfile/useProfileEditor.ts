import { useClose } from '@/Core/Navigation/routes'
import { extractApiErrorMessage, isRefusal } from '@/Core/Network'
import type { AnyRecord } from '@/Core/records'
import { createDraftStore } from '@/Core/Storage/unsent'
import { showAlert } from '@/Platform/dialogs/alert'
import type { PickedMedia } from '@/Platform/photos/mediaPicker.types'
import { usePersistedForm } from '@/Presentation/Components/Form/usePersistedForm'
import { FieldProblem, useSubmit } from '@/Presentation/Components/Form/useSubmit'
import { useConfirmClose } from '@/Presentation/Hooks/useConfirmClose'
import { settlePlace } from '@/Presentation/Location/placeValue'
import { pickProfileMedia } from '@/Presentation/Profile/pickProfileMedia'
import type { OwnRecord } from '@/Presentation/Profile/useOwnRecord'
import { inDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import {
  type EditForm,
  editFormOf,
  isChanged,
  LONGEST_BIO,
  placeIn,
  problemWith,
  withEdits,
} from './editForm'
import { saveProfile, saveUsername } from './saveProfile'

export const EARLIEST_BIRTH = new Date(1900, 0, 1)

export interface EditedProfile {
  own: OwnRecord
  value: AnyRecord
}

/** Only the edited fields: the others follow the profile's record when it changes. */
interface Edits extends Partial<EditForm> {
  picture?: PickedMedia
}

const profileDrafts = createDraftStore('profiles')
const NO_EDITS: Edits = {}

/** The form with the unsaved changes to a profile, and the actions to save or discard them. */
export function useProfileEditor({ own, value }: EditedProfile) {
  const { t, language } = useTranslation()
  const close = useClose()
  const { isPage } = own.owner
  const before = editFormOf(value, isPage)
  const isLoss = ({ picture, ...edits }: Edits) =>
    picture !== undefined || isChanged(before, withEdits(before, edits))
  const kept = usePersistedForm({
    store: profileDrafts,
    place: own.scope,
    empty: NO_EDITS,
    files: ['picture'],
    isLoss,
  })
  const { picture, ...edited } = kept.form
  const form = withEdits(before, edited)
  const hasChanges = isLoss(kept.form)
  const edit = (fields: Partial<EditForm>) =>
    // Adding a floor to an address keeps its coordinates: `withEdits` alone would clear them.
    kept.edit('location' in fields ? { ...placeIn(form), ...fields } : fields)

  const textOf = {
    name: () => t('editProfile.nameMissing'),
    username: () => t('settingsScreen.alerts.invalidUsernameMessage'),
    bio: () => t('editProfile.bioTooLongMessage', { most: inDigits(LONGEST_BIO, language) }),
  }
  const submit = useSubmit<keyof EditForm, unknown>({
    values: edited,
    check() {
      const problem = problemWith(before, form)
      return { [problem ?? 'name']: problem && textOf[problem]() }
    },
    async send() {
      const sent = profileDrafts.read(own.scope)
      const place =
        form.location !== before.location && form.location.trim() ? await settlePlace(form) : {}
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
      return sent
    },
    async done(sent) {
      // Keep the draft if it was edited in a reopened form while this one was being saved.
      if (profileDrafts.read(own.scope) === sent) kept.forget()
      await showAlert(
        t('editProfile.saved'),
        t(isPage ? 'editProfile.pageSaved' : 'editProfile.profileSaved'),
      )
      close()
    },
    failure: t('settingsScreen.alerts.errorTitle'),
  })
  const leave = useConfirmClose(
    hasChanges &&
      !submit.busy && {
        title: t('editProfile.discard'),
        message: t('editProfile.discardMessage'),
        yes: t('editProfile.discardNow'),
      },
    () => {
      // Keep the draft while it is being sent: the request may still fail.
      if (!submit.busy) kept.forget()
    },
  )

  async function choosePicture() {
    const media = await pickProfileMedia(
      isPage,
      t(isPage ? 'editProfile.pictureNotRead' : 'editProfile.mediaNotRead'),
    )
    if (media) await kept.edit({ picture: media })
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
