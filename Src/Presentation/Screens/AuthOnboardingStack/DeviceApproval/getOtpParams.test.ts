import { getOtpParams } from './getOtpParams'

const phone = '+8801712345678'

test.each([
  [
    'an e-mail address before a number',
    { email: ' n@t.test ', phoneNumber: phone, password: 'typed' },
    { password: 'held' },
    { email: 'n@t.test', password: 'typed', authFlow: 'login' },
  ],
  [
    'a number in its international form',
    { phone: '01712-345678', password: 'typed' },
    {},
    { phone, password: 'typed', authFlow: 'login' },
  ],
  [
    'the number from the profile form, if the sign-in has none',
    { email: ' ', phoneNumber: '' },
    { phone, password: 'held' },
    { phone, password: 'held', authFlow: 'login' },
  ],
  ['nobody to send a code to', { email: '' }, { email: '', phone: '' }, null],
])('a code for %s', (_name, payload, profile, params) => {
  expect(getOtpParams({ endpoint: '/api/v1/auth/login', payload }, profile)).toEqual(params)
})
