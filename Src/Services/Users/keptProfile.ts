import type { AnyRecord } from '@/Core/records'
import { mmkvGetData, mmkvRemoveItems, mmkvStoreData } from '@/Core/Storage/authStorage'
import type { PickedMedia } from '@/Platform/photos/mediaPicker.types'
import type { AccountNames } from '@/Services/Auth/signUpForm'

export interface ProfilePictures {
  image?: PickedMedia
  cover?: PickedMedia
}

/**
 * What a person has filled in and the server does not have yet, without the password. A phone with
 * little memory ends the app behind the camera or during the upload.
 */
interface KeptProfile {
  /** The form as far as it is filled in; none when only pictures are left to send. */
  form?: { owner: AccountNames; fields: AnyRecord }
  pictures: ProfilePictures
}

const KEY = 'keptProfile'

export const readKeptProfile = (): KeptProfile | null => mmkvGetData<KeptProfile>(KEY)
export const keepProfile = (kept: KeptProfile): void => mmkvStoreData(kept, KEY)
export const forgetKeptProfile = (): void => mmkvRemoveItems([KEY])

export const filesOfKeptProfile = (): string[] => {
  const { image, cover } = readKeptProfile()?.pictures ?? {}
  return [image, cover].flatMap((picture) => picture?.address ?? [])
}
