import type { ProfileSetupParams } from '@/Core/Navigation/routes'
import type { SignUpFormState } from '@/Core/Store/authSlice'
import type { CurrentUserProfile } from '@/Core/types'
import type { PickedMedia } from '@/Platform/photos/mediaPicker.types'
import {
  ageOn,
  normalizeDateOfBirth,
  toStableDateOfBirthIso,
} from '@/Presentation/Components/Form/birthDate'
import { DHAKA } from '@/Presentation/Location/appLocation'
import { getCleanPhone } from '@/Services/Auth/identifier'
import type { NewProfile } from '@/Services/ProfileSetup/completeProfile'
import {
  emailUnlessPlaceholder,
  placeholderEmailForPhone,
} from '@/Services/ProfileSetup/placeholderEmail'

export const MIN_AGE = 16

export const GENDERS = ['male', 'female', 'others'] as const
export const BLOOD_GROUPS = ['A+', 'A-', 'B+', 'B-', 'O+', 'O-', 'AB+', 'AB-'] as const

export interface ProfileForm {
  name: string
  email: string
  /** `undefined` until a day is chosen. */
  birthDate?: Date
  gender: (typeof GENDERS)[number] | ''
  bloodGroup: (typeof BLOOD_GROUPS)[number] | ''
  location: string
  latitude?: number
  longitude?: number
  pickedPlace?: string
  image?: PickedMedia
  cover?: PickedMedia
}

/** Data to prefill the form with. `params` wins over `signUp`, and `signUp` over `user`. */
export interface PrefillData {
  params?: ProfileSetupParams
  signUp: SignUpFormState
  user: CurrentUserProfile | null
}

export interface Account {
  /** The account is identified by its phone number, not by an e-mail address. */
  isIdentifiedByPhone: boolean
  phone: string
  email: string
  password: string
}

/**
 * The account that is being set up. If `params` have a phone number but no e-mail address, the phone
 * number identifies it, even if an e-mail address is stored.
 */
export function accountOf({ params = {}, signUp, user }: PrefillData): Account {
  const rawPhone = params.phone || signUp.phone || user?.phone_number || ''
  const phone = getCleanPhone(rawPhone) ?? rawPhone.trim()
  const paramsEmail = emailUnlessPlaceholder(params.email)
  const email =
    paramsEmail || emailUnlessPlaceholder(signUp.email) || emailUnlessPlaceholder(user?.email)
  return {
    isIdentifiedByPhone: Boolean(phone) && (!email || (Boolean(params.phone) && !paramsEmail)),
    phone,
    email,
    password: params.password || signUp.password,
  }
}

const firstValidOption = <T extends string>(
  options: readonly T[],
  ...candidates: (string | undefined)[]
) => candidates.map((text) => options.find((option) => option === text)).find(Boolean) ?? ''

/** The person's name, unless it is the default that the server takes from the e-mail address. */
const nonDefaultName = (user: CurrentUserProfile | null) =>
  user?.name && user.name !== user.email?.split('@')[0] ? user.name : ''

export function prefillForm(data: PrefillData): ProfileForm {
  const { params, signUp, user } = data
  const placeSource = signUp.location ? signUp : user
  return {
    name:
      params?.fullName ||
      signUp.fullName ||
      [signUp.firstName, signUp.lastName].filter(Boolean).join(' ') ||
      nonDefaultName(user),
    email: accountOf(data).email,
    birthDate: normalizeDateOfBirth(signUp.dateOfBirth || user?.date_of_birth),
    gender: firstValidOption(GENDERS, signUp.gender, user?.gender),
    bloodGroup: firstValidOption(
      BLOOD_GROUPS,
      signUp.bloodGroup.trim().toUpperCase(),
      user?.blood_group,
    ),
    location: placeSource?.location ?? '',
    latitude: placeSource?.latitude,
    longitude: placeSource?.longitude,
    pickedPlace: placeSource?.location,
  }
}

/** The key of the error text for each field that is missing or wrong, `false` for the others. */
export const findProblems = (form: ProfileForm, { isIdentifiedByPhone }: Account, today: Date) => ({
  name: !form.name.trim() && ('name' as const),
  email: !isIdentifiedByPhone && !form.email.trim() && ('email' as const),
  birthDate: form.birthDate
    ? ageOn(today, form.birthDate) < MIN_AGE && ('age' as const)
    : ('birthDate' as const),
  gender: !form.gender && ('gender' as const),
  bloodGroup: !form.bloodGroup && ('bloodGroup' as const),
})

export function profileToSend(
  form: ProfileForm,
  { isIdentifiedByPhone, phone }: Account,
  storedEmail?: string,
): NewProfile {
  const place = form.location.trim() ? form : DHAKA_AS_PLACE
  return {
    name: form.name.trim(),
    email: isIdentifiedByPhone
      ? storedEmail?.trim() || placeholderEmailForPhone(phone)
      : form.email.trim(),
    phone,
    bloodGroup: form.bloodGroup,
    gender: form.gender,
    dateOfBirth: form.birthDate ? toStableDateOfBirthIso(form.birthDate) : '',
    location: place.location,
    latitude: place.latitude ?? DHAKA.lat,
    longitude: place.longitude ?? DHAKA.lng,
  }
}

const DHAKA_AS_PLACE = { location: DHAKA.address, latitude: DHAKA.lat, longitude: DHAKA.lng }
