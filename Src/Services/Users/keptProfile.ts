import type { AnyRecord } from '@/Core/records'
import { mmkvGetData, mmkvRemoveItems, mmkvStoreData } from '@/Core/Storage/authStorage'
import { Store } from '@/Core/Store/store'
import { fileInfo } from '@/Platform/files/files'
import type { PickedMedia } from '@/Platform/photos/mediaPicker.types'
import { type AccountNames, isSameAccount } from '@/Services/Auth/signUpForm'

export interface ProfilePictures {
  image?: PickedMedia
  cover?: PickedMedia
}

/**
 * Profile data that the server does not have yet, without the password. Stored because a phone with
 * little memory may close the app while the camera is open or during the upload.
 */
interface KeptProfile {
  /** The partly filled profile form; missing if only pictures are left to upload. */
  form?: { owner: AccountNames; fields: AnyRecord }
  pictures: ProfilePictures
}

const KEY = 'keptProfile'

export const readKeptProfile = (): KeptProfile | null => mmkvGetData<KeptProfile>(KEY)
export const keepProfile = (kept: KeptProfile): void => mmkvStoreData(kept, KEY)
export const forgetKeptProfile = (): void => mmkvRemoveItems([KEY])

/** Returns only the pictures whose files still exist on this phone. */
export async function stillThere(pictures: ProfilePictures): Promise<ProfilePictures> {
  const check = async (picture?: PickedMedia) =>
    picture && (await fileInfo(picture.address)) ? picture : undefined
  return { image: await check(pictures.image), cover: await check(pictures.cover) }
}

/** The pictures of the signed-in person that the server does not have yet. */
export async function picturesToSend(): Promise<ProfilePictures> {
  const { form, pictures = {} } = readKeptProfile() ?? {}
  if (!form) return stillThere(pictures)
  // Skip pictures of another account, and any whose place in the profile is already taken.
  const { email, phone_number: phone, image, cover_photos } = Store.getState().user.user ?? {}
  if (!isSameAccount(form.owner, { email, phone })) return {}
  return stillThere({
    image: image ? undefined : pictures.image,
    cover: cover_photos?.length ? undefined : pictures.cover,
  })
}

export const filesOfKeptProfile = (): string[] => {
  const { image, cover } = readKeptProfile()?.pictures ?? {}
  return [image, cover].flatMap((picture) => picture?.address ?? [])
}
