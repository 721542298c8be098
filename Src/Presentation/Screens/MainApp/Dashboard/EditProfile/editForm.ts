import { parseNumber, textOrEmpty } from '@/Core/parsers'
import type { AnyRecord } from '@/Core/records'
import { toStableDateOfBirthIso } from '@/Presentation/Components/Form/birthDate'
import { isUsername, normalizeUsername } from '@/Services/Profiles/changeUsername'
import { parseProfile } from '@/Services/Profiles/profile'

export const BLOOD_GROUPS = ['A+', 'A-', 'B+', 'B-', 'O+', 'O-', 'AB+', 'AB-'] as const
export const GENDERS = ['male', 'female', 'others'] as const
export const MAX_BIO_LENGTH = 160

export interface SocialLink {
  platform: string
  url: string
}

export interface EditForm {
  name: string
  username: string
  bio: string
  gender: string
  bloodGroup: string
  /** An ISO time, or the text that the server sent; empty if there is no date. */
  birthDate: string
  location: string
  latitude?: number
  longitude?: number
  pickedPlace?: string
  category: string
  website: string
  links: SocialLink[]
}

/** Maps the form's fields to the server's field names. */
const SERVER_FIELD_NAMES = {
  name: 'name',
  bio: 'bio',
  gender: 'gender',
  bloodGroup: 'blood_group',
  birthDate: 'date_of_birth',
  location: 'location',
  category: 'category',
  website: 'website',
} as const

/** Reads a coordinate. The server stores 0 for "no place". */
const readCoordinate = (value: unknown) => parseNumber(value) || undefined

export function toEditForm(record: AnyRecord, isPage: boolean): EditForm {
  const { name, username = '', bio = '', about } = parseProfile(record, isPage)
  const bloodGroup = textOrEmpty(record.blood_group).trim().toUpperCase()
  return {
    name,
    username,
    bio,
    gender: GENDERS.find((gender) => gender === record.gender) ?? '',
    bloodGroup: BLOOD_GROUPS.find((group) => group === bloodGroup) ?? '',
    birthDate: textOrEmpty(record.date_of_birth),
    location: about.location ?? '',
    latitude: readCoordinate(record.latitude),
    longitude: readCoordinate(record.longitude),
    pickedPlace: about.location,
    category: textOrEmpty(record.category),
    website: textOrEmpty(record.website),
    links: about.links,
  }
}

export const coordinatesOf = ({ latitude, longitude, pickedPlace }: EditForm) => ({
  latitude,
  longitude,
  pickedPlace,
})

const NO_COORDINATES = { latitude: undefined, longitude: undefined, pickedPlace: undefined }

/** Applies edits. Typing another place clears the coordinates, which belong to the old one. */
export function applyEdits(original: EditForm, edits: Partial<EditForm>): EditForm {
  const isTypedPlace = edits.location !== undefined && edits.latitude === undefined
  const isSamePlace = edits.location?.trim() === original.location
  return {
    ...original,
    ...edits,
    ...(isTypedPlace && (isSamePlace ? coordinatesOf(original) : NO_COORDINATES)),
  }
}

const filledLinks = (links: SocialLink[]) =>
  links.filter(({ platform, url }) => platform && url.trim())

/** The form as it is sent and compared, for example without spaces around the name. */
const normalizeForm = (form: EditForm): EditForm => ({
  ...form,
  name: form.name.trim(),
  username: normalizeUsername(form.username),
  bio: form.bio.trim(),
  website: form.website.trim(),
  links: filledLinks(form.links),
})

export const isChanged = (original: EditForm, edited: EditForm): boolean =>
  JSON.stringify(normalizeForm(original)) !== JSON.stringify(normalizeForm(edited))

type FormProblem = 'name' | 'bio' | 'username'

export function findProblem(original: EditForm, edited: EditForm): FormProblem | undefined {
  const [before, { name, bio, username }] = [normalizeForm(original), normalizeForm(edited)]
  if (!name) return 'name'
  // Do not check an unchanged bio: the form for new pages allows longer ones, which must not block
  // other changes.
  if (bio !== before.bio && bio.length > MAX_BIO_LENGTH) return 'bio'
  if (username !== before.username && !isUsername(username)) return 'username'
  return undefined
}

interface ProfileChanges {
  /** The values by the server's field names. An empty text clears the field. */
  fields: Record<string, string | number>
  username?: string
  links?: SocialLink[]
}

/**
 * Returns what to send. An empty field is sent only if the person has just cleared it: otherwise
 * the server would take "empty" for the person's choice.
 */
export function buildChanges(
  original: EditForm,
  edited: EditForm,
  isPage: boolean,
): ProfileChanges {
  const [before, after] = [normalizeForm(original), normalizeForm(edited)]
  const pageFields = ['name', 'bio', 'category', 'website', 'location']
  const personFields = ['name', 'bio', 'gender', 'bloodGroup', 'birthDate', 'location']
  const fields: ProfileChanges['fields'] = {}
  for (const [name, serverName] of Object.entries(SERVER_FIELD_NAMES)) {
    const field = name as keyof typeof SERVER_FIELD_NAMES
    if (!(isPage ? pageFields : personFields).includes(field)) continue
    if (after[field] || before[field]) fields[serverName] = after[field]
  }
  for (const name of ['latitude', 'longitude'] as const) {
    if (after[name] || before[name]) fields[name] = after[name] ?? 0
  }
  return {
    fields,
    username: after.username === before.username ? undefined : after.username,
    links: isPage ? after.links : undefined,
  }
}

/** Converts a day to the form's `birthDate`. */
export const birthDateOf = (day: Date): string => toStableDateOfBirthIso(day)
