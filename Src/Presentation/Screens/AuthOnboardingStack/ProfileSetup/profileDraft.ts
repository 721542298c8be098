import {
  normalizeDateOfBirth,
  toStableDateOfBirthIso,
} from '@/Presentation/Components/Form/birthDate'
import { type AccountNames, isSameAccount } from '@/Services/Auth/signUpForm'
import { keepProfile, readKeptProfile } from '@/Services/Users/keptProfile'
import type { ProfileForm } from './profileForm'

/** Stores the unfinished form, so that it survives a restart. */
export function keepDraft({ phone, email }: AccountNames, form: ProfileForm): void {
  const { image, cover, birthDate, ...texts } = form
  const fields = { ...texts, birthDate: birthDate && toStableDateOfBirthIso(birthDate) }
  keepProfile({ form: { owner: { phone, email }, fields }, pictures: { image, cover } })
}

/** The stored form of this account; empty if there is none. */
export function readDraft(owner: AccountNames): Partial<ProfileForm> {
  const { form, pictures } = readKeptProfile() ?? {}
  if (!form || !isSameAccount(form.owner, owner)) return {}
  const birthDate = normalizeDateOfBirth(form.fields.birthDate as string | undefined)
  return { ...form.fields, birthDate, ...pictures }
}
