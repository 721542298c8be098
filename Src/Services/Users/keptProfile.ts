import type { AnyRecord } from '@/Core/records'
import { mmkvGetData, mmkvRemoveItems, mmkvStoreData } from '@/Core/Storage/authStorage'
import { Store } from '@/Core/Store/store'
import { fileInfo } from '@/Platform/files/files'
import type { PickedMedia } from '@/Platform/photos/mediaPicker.types'
import { type AccountContacts, isSameAccount } from '@/Services/Auth/signUpForm'

export interface ProfilePictures {
  image?: PickedMedia
  cover?: PickedMedia
}

/**
 * Profile data that the server does not have yet, without the password. Stored because a phone with
 * little memory may close the app while the camera is open or during the upload.
 */
interface UnsentProfile {
  /** The partly filled profile form; missing if only pictures are left to upload. */
  form?: { owner: AccountContacts; fields: AnyRecord }
  pictures: ProfilePictures
}

const STORAGE_KEY = 'keptProfile'

export const readUnsentProfile = (): UnsentProfile | null => mmkvGetData<UnsentProfile>(STORAGE_KEY)
export const storeUnsentProfile = (profile: UnsentProfile): void =>
  mmkvStoreData(profile, STORAGE_KEY)
export const removeUnsentProfile = (): void => mmkvRemoveItems([STORAGE_KEY])

/** Returns only the pictures whose files still exist on this phone. */
export async function withExistingFiles(pictures: ProfilePictures): Promise<ProfilePictures> {
  const keepIfExists = async (picture?: PickedMedia) =>
    picture && (await fileInfo(picture.address)) ? picture : undefined
  return { image: await keepIfExists(pictures.image), cover: await keepIfExists(pictures.cover) }
}

/**
 * The pictures of the signed-in person that the server does not have yet. If no `form` is stored
 * with them, their upload has begun already, so they are this person's.
 */
export async function loadUnsentPictures(): Promise<ProfilePictures> {
  const { form, pictures = {} } = readUnsentProfile() ?? {}
  if (!form) return withExistingFiles(pictures)
  // Skip pictures of another account, and any whose place in the profile is already taken.
  const { email, phone_number: phone, image, cover_photos } = Store.getState().user.user ?? {}
  if (!isSameAccount(form.owner, { email, phone })) return {}
  return withExistingFiles({
    image: image ? undefined : pictures.image,
    cover: cover_photos?.length ? undefined : pictures.cover,
  })
}

export const listUnsentProfileFiles = (): string[] => {
  const { image, cover } = readUnsentProfile()?.pictures ?? {}
  return [image, cover].flatMap((picture) => picture?.address ?? [])
}
