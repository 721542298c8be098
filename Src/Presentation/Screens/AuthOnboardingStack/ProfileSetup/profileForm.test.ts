import {
  normalizeDateOfBirth,
  toStableDateOfBirthIso,
} from '@/Presentation/Components/Form/birthDate'
import {
  accountOf,
  findProblems,
  type PrefillData,
  type ProfileForm,
  prefillForm,
  profileToSend,
} from './profileForm'

const signUp = {
  ...{ phone: '', email: '', password: '', firstName: '', lastName: '', fullName: '' },
  ...{ dateOfBirth: '', gender: '', bloodGroup: '', location: '', country: 'BD', interests: [] },
}
const prefillWith = (person: {
  params?: PrefillData['params']
  signUp?: Partial<PrefillData['signUp']>
  user?: PrefillData['user']
}): PrefillData => ({ user: null, ...person, signUp: { ...signUp, ...person.signUp } })

const placeholder = 'phone_8801711000001@phone.tarnivel.test'

test.each<[string, Parameters<typeof prefillWith>[0], 'phone' | 'email', string]>([
  ['a number just signed up with', { params: { phone: '01711000001' } }, 'phone', '+8801711000001'],
  [
    'an address just signed up with',
    { params: { email: 'a@b.test', phone: '' } },
    'email',
    'a@b.test',
  ],
  [
    'a restart with a number only',
    { user: { phone_number: '+8801711000001' } },
    'phone',
    '+8801711000001',
  ],
  [
    'a restart with a number and its placeholder',
    { user: { phone_number: '+8801711000001', email: placeholder } },
    'phone',
    '+8801711000001',
  ],
  [
    'a second visit after the placeholder was sent',
    { signUp: { phone: '+8801711000001', email: placeholder } },
    'phone',
    '+8801711000001',
  ],
  [
    'a restart with number and address',
    { user: { phone_number: '+8801711000001', email: 'a@b.test' } },
    'email',
    'a@b.test',
  ],
])('%s: the account is identified by %s', (_name, person, kind, expected) => {
  const { isIdentifiedByPhone, phone, email } = accountOf(prefillWith(person))
  expect([isIdentifiedByPhone ? 'phone' : 'email', isIdentifiedByPhone ? phone : email]).toEqual([
    kind,
    expected,
  ])
})

test('prefills known values, but no default name taken from the e-mail address', () => {
  const user = { name: 'rahim92', email: 'rahim92@b.test', gender: 'male', blood_group: 'O-' }
  expect(prefillForm(prefillWith({ user, signUp: { bloodGroup: ' ab+ ' } }))).toMatchObject({
    name: '',
    gender: 'male',
    bloodGroup: 'AB+',
    birthDate: undefined,
  })
  const named = { firstName: 'Rahim', lastName: 'Uddin', bloodGroup: 'C' }
  expect(prefillForm(prefillWith({ signUp: named }))).toMatchObject({
    name: 'Rahim Uddin',
    bloodGroup: '',
  })
})

const filledForm: ProfileForm = {
  name: ' Rahim ',
  email: '',
  birthDate: new Date(2001, 2, 5),
  gender: 'male',
  bloodGroup: 'O+',
  location: '',
}
const phoneAccount = {
  isIdentifiedByPhone: true,
  phone: '+8801711000001',
  email: '',
  password: 'p',
}
const today = new Date(2025, 5, 15)

test.each<[string, Partial<ProfileForm>, string[]]>([
  ['nothing', {}, []],
  ['a name of blanks and a missing gender', { name: '  ', gender: '' }, ['name', 'gender']],
  ['a missing blood group', { bloodGroup: '' }, ['bloodGroup']],
  ['a day not chosen', { birthDate: undefined }, ['birthDate']],
  ['a 16th birthday today', { birthDate: new Date(2009, 5, 15) }, []],
  ['a 16th birthday tomorrow', { birthDate: new Date(2009, 5, 16) }, ['age']],
])('complains of %s', (_name, fields, problems) => {
  const result = findProblems({ ...filledForm, ...fields }, phoneAccount, today)
  expect(Object.values(result).filter(Boolean)).toEqual(problems)
})

test('sends Dhaka and a placeholder e-mail address for people who gave none', () => {
  expect(profileToSend(filledForm, phoneAccount)).toEqual({
    name: 'Rahim',
    email: placeholder,
    phone: '+8801711000001',
    gender: 'male',
    bloodGroup: 'O+',
    dateOfBirth: '2001-03-05T12:00:00.000Z',
    location: 'Dhaka, Bangladesh',
    latitude: 23.8103,
    longitude: 90.4125,
  })
  expect(
    profileToSend({ ...filledForm, location: 'Sylhet' }, phoneAccount, 'kept@b.test'),
  ).toMatchObject({
    email: 'kept@b.test',
    location: 'Sylhet',
    latitude: 23.8103,
  })
})

test('a date of birth keeps its day in every format', () => {
  const isoDate = toStableDateOfBirthIso(new Date(2001, 2, 5, 23, 30))
  for (const text of [isoDate, '2001-03-05', '2001-03-05T00:00:00', '2001-03-04T18:00:00.000Z']) {
    expect(normalizeDateOfBirth(text)).toEqual(new Date(2001, 2, 5))
  }
  expect(normalizeDateOfBirth('soon')).toBeUndefined()
})
