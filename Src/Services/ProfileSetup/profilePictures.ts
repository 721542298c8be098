import { personId } from '@/Core/person'
import { sessionNumber, throwIfSessionEnded } from '@/Core/Session/sessionNumber'
import { getStoredAuthSession, persistAuthSession } from '@/Core/Storage/storage'
import { Store } from '@/Core/Store/store'
import { updateUserData } from '@/Core/Store/userSlice'
import type { CurrentUserProfile, Id } from '@/Core/types'
import { createListeners } from '@/Platform/listeners'
import type { PickedMedia } from '@/Platform/photos/mediaPicker.types'
import { coversBeingSaved, sendCovers } from '@/Services/Profiles/sendCovers'
import { sendPicture } from '@/Services/Profiles/sendPicture'
import { normalizeProfileUpdatePayload } from '@/Services/Profiles/updatedProfile'
import { clearFetchMeCache } from '@/Services/Users/currentUser'
import { rememberSavedFields } from '@/Services/Users/justSaved'
import {
  loadUnsentPictures,
  type ProfilePictures,
  removeUnsentProfile,
  storeUnsentProfile,
} from '@/Services/Users/keptProfile'

let startedSession: number | undefined

const uploadListeners = createListeners()
/** Subscribes to finished uploads of profile pictures; returns the function that unsubscribes. */
export const onPictureUploaded = uploadListeners.add

/** Pictures from the profile form that this session has not begun to upload, as after a restart. */
export async function loadPendingPictures(): Promise<ProfilePictures> {
  const pictures = await loadUnsentPictures()
  // Already begun in this session: the stored pictures are in flight, or their upload has failed.
  return startedSession === sessionNumber() ? {} : pictures
}

function storePending(pictures: ProfilePictures): void {
  startedSession = sessionNumber()
  if (pictures.image || pictures.cover) storeUnsentProfile({ pictures })
  else removeUnsentProfile()
}

type PictureFields = Pick<CurrentUserProfile, 'image' | 'cover_photos' | 'cover_photo'>

/** The picture fields of a person, with local files: shown until the pictures are uploaded. */
export const pictureFields = ({ image, cover }: ProfilePictures): PictureFields => ({
  ...(image && { image: image.address }),
  ...(cover && { cover_photos: [cover.address], cover_photo: cover.address }),
})

async function uploadPicture(kind: keyof ProfilePictures, picture: PickedMedia, userId: Id) {
  const owner = { isPage: false, key: userId }
  if (kind === 'image') return sendPicture(owner, picture)
  const session = sessionNumber()
  const storedCovers = (await getStoredAuthSession())?.user?.cover_photos ?? []
  throwIfSessionEnded(session)
  return sendCovers(owner, [...(coversBeingSaved(owner) ?? storedCovers), picture])
}

/** Shows each picture that is still being uploaded, otherwise the one in the stored session. */
async function showPictures(pending: ProfilePictures) {
  const {
    image = null,
    cover_photos = [],
    cover_photo = null,
  } = (await getStoredAuthSession())?.user ?? {}
  Store.dispatch(updateUserData({ image, cover_photos, cover_photo, ...pictureFields(pending) }))
}

async function persistBackgroundMediaUser(response: unknown) {
  const { image, cover_photos, cover_photo } = normalizeProfileUpdatePayload(response) ?? {}
  const pictures = Object.entries({ image, cover_photos, cover_photo }).filter(([, value]) => value)
  const saved = Object.fromEntries(pictures)
  rememberSavedFields(saved)
  const user = (await getStoredAuthSession())?.user
  await persistAuthSession({ user: { ...user, ...saved } })
  clearFetchMeCache()
}

/**
 * Uploads the pictures of the signed-in person one after the other and returns those that failed.
 * Stops when the session is over. Leaves their files, which the next start deletes: the cover editor
 * may still need them.
 */
export async function uploadProfilePictures(
  pictures: ProfilePictures,
  session = sessionNumber(),
): Promise<ProfilePictures> {
  const person = Store.getState().user.user
  const userId = personId(person)
  const hasSessionEnded = () =>
    session !== sessionNumber() || personId(Store.getState().user.user) !== userId
  if (!userId || hasSessionEnded()) return {}

  const pending = { ...pictures }
  const failed: ProfilePictures = {}
  storePending(pending)
  await showPictures(pending)
  for (const kind of ['image', 'cover'] as const) {
    const picture = pictures[kind]
    if (!picture) continue
    if (hasSessionEnded()) return {}
    try {
      const response = await uploadPicture(kind, picture, userId)
      if (hasSessionEnded()) return {}
      await persistBackgroundMediaUser(response)
    } catch (error) {
      if (hasSessionEnded()) return {}
      console.warn('Background onboarding media upload failed:', error)
      failed[kind] = picture
    }
    delete pending[kind]
    storePending({ ...pending, ...failed })
    await showPictures(pending)
    if (!failed[kind]) uploadListeners.notify()
  }
  return failed
}
