import {
  normalizeDateOfBirth,
  toStableDateOfBirthIso,
} from '@/Presentation/Components/Form/birthDate'
import { type AccountContacts, isSameAccount } from '@/Services/Auth/signUpForm'
import { readUnsentProfile, storeUnsentProfile } from '@/Services/Users/keptProfile'
import type { ProfileForm } from './profileForm'

/** Stores the unfinished form, so that it survives a restart. */
export function keepDraft({ phone, email }: AccountContacts, form: ProfileForm): void {
  const { image, cover, birthDate, ...otherFields } = form
  const fields = { ...otherFields, birthDate: birthDate && toStableDateOfBirthIso(birthDate) }
  storeUnsentProfile({ form: { owner: { phone, email }, fields }, pictures: { image, cover } })
}

/** The stored form of this account; empty if there is none. */
export function readDraft(owner: AccountContacts): Partial<ProfileForm> {
  const { form, pictures } = readUnsentProfile() ?? {}
  if (!form || !isSameAccount(form.owner, owner)) return {}
  const birthDate = normalizeDateOfBirth(form.fields.birthDate as string | undefined)
  return { ...form.fields, birthDate, ...pictures }
}
