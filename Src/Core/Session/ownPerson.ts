import { getStoredAuthSession, persistAuthSession } from '@/Core/Storage/storage'
import { findLocalFiles } from '@/Core/Storage/unsent'
import { Store } from '@/Core/Store/store'
import { updateUserData } from '@/Core/Store/userSlice'
import type { CurrentUserProfile } from '@/Core/types'

/** Merges the server's record into the one shown in the app, but keeps pictures being uploaded. */
export function mergeIntoShownUser(user: CurrentUserProfile): CurrentUserProfile {
  const shownUser = Store.getState().user.user ?? {}
  const uploadingPictures = Object.entries(shownUser).filter(
    ([, value]) => findLocalFiles(value).length > 0,
  )
  return { ...shownUser, ...user, ...Object.fromEntries(uploadingPictures) }
}

/** Merges the server's record of the person into the Redux store and the stored session. */
export async function mergeCurrentUser(user: CurrentUserProfile): Promise<void> {
  if (!Store.getState().user.user) return
  Store.dispatch(updateUserData(mergeIntoShownUser(user)))
  const stored = await getStoredAuthSession()
  await persistAuthSession({ user: { ...stored?.user, ...user } })
}
