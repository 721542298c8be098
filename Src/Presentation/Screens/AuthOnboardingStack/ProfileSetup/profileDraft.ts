import {
  normalizeDateOfBirth,
  toStableDateOfBirthIso,
} from '@/Presentation/Components/Form/birthDate'
import { type AccountNames, isSameAccount } from '@/Services/Auth/signUpForm'
import { keepProfile, readKeptProfile } from '@/Services/Users/keptProfile'
import type { ProfileForm } from './profileForm'

/** Keeps the form as far as it is filled in. */
export function keepDraft({ phone, email }: AccountNames, form: ProfileForm): void {
  const { image, cover, birthDate, ...texts } = form
  const fields = { ...texts, birthDate: birthDate && toStableDateOfBirthIso(birthDate) }
  keepProfile({ form: { owner: { phone, email }, fields }, pictures: { image, cover } })
}

/** What this person has filled in before. */
export function readDraft(owner: AccountNames): Partial<ProfileForm> {
  const { form, pictures } = readKeptProfile() ?? {}
  if (!form || !isSameAccount(form.owner, owner)) return {}
  const birthDate = normalizeDateOfBirth(form.fields.birthDate as string | undefined)
  return { ...form.fields, birthDate, ...pictures }
}
