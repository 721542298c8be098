import { useEffect, useEffectEvent, useState } from 'react'
import type { ProfileSetupParams } from '@/Core/Navigation/routes'
import { Store } from '@/Core/Store/store'
import { makeLastingCopy } from '@/Platform/files/files'
import type { PickedMedia } from '@/Platform/photos/mediaPicker.types'
import { enterWithStoredProfile } from '@/Services/ProfileSetup/completeProfile'
import {
  type ProfilePictures,
  removeUnsentProfile,
  withExistingFiles,
} from '@/Services/Users/keptProfile'
import { keepDraft, readDraft } from './profileDraft'
import { accountOf, type ProfileForm, prefillForm } from './profileForm'
import { sendPictures } from './sendPictures'

/** The profile form, filled with what is known and with the stored draft. */
export function useProfileForm(params?: ProfileSetupParams) {
  // Read once: signing in changes the store, which must not change the form that the person sees.
  const [{ user, account, initialForm }] = useState(() => {
    const { auth: signUp, user } = Store.getState()
    const data = { params, signUp, user: user.user }
    const account = accountOf(data)
    return {
      user: user.user,
      account,
      initialForm: { ...prefillForm(data), ...readDraft(account) },
    }
  })
  const [form, setForm] = useState<ProfileForm>(initialForm)
  const change = (fields: Partial<ProfileForm>) => setForm((prev) => ({ ...prev, ...fields }))
  useEffect(() => {
    // Store no draft of an unchanged form: it would hide newer data when the form opens again.
    if (form !== initialForm) keepDraft(account, form)
  }, [account, form, initialForm])

  const onOpen = useEffectEvent(async () => {
    const pictures = await withExistingFiles(initialForm)
    // Skip the form if the server already has the profile: an earlier response may have been lost.
    if (await enterWithStoredProfile().catch(() => false)) {
      removeUnsentProfile()
      void sendPictures(pictures)
    } else if (initialForm.image || initialForm.cover) {
      const { image, cover } = pictures
      setForm((prev) => ({
        ...prev,
        image: prev.image === initialForm.image ? image : prev.image,
        cover: prev.cover === initialForm.cover ? cover : prev.cover,
      }))
    }
  })
  useEffect(() => void onOpen(), [])

  /** Shows the picture at once, then replaces it with a copy that survives a restart. */
  const setPicture = async (kind: keyof ProfilePictures, picture: PickedMedia) => {
    change({ [kind]: picture })
    const copyUrl = await makeLastingCopy(picture.address, picture.name).catch(
      () => picture.address,
    )
    setForm((prev) =>
      prev[kind] === picture ? { ...prev, [kind]: { ...picture, address: copyUrl } } : prev,
    )
  }

  return { user, account, form, change, setPicture }
}
