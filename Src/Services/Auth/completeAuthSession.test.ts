import { resetToMainApp } from '@/Core/Navigation/resetToMainApp'
import { resetToProfileSetup } from '@/Core/Navigation/resetToProfileSetup'
import { mmkvGetData } from '@/Core/Storage/authStorage'
import { storeData } from '@/Core/Storage/storage'
import { resetAuth, updateAuth } from '@/Core/Store/authSlice'
import { Store } from '@/Core/Store/store'
import { logout } from '@/Core/Store/userSlice'
import { completeAuthSession } from './completeAuthSession'

jest.mock('@/Core/Navigation/resetToMainApp', () => ({ resetToMainApp: jest.fn() }))
jest.mock('@/Core/Navigation/resetToProfileSetup', () => ({ resetToProfileSetup: jest.fn() }))

const profile = { email: 'n@t.test', password: 'typed' }
const session = { token: 't', refreshToken: 'r' }

beforeEach(() => {
  jest.clearAllMocks()
  localStorage.clear()
  Store.dispatch(logout())
  Store.dispatch(resetAuth())
})

test.each(['signIn', 'registration', 'code', 'approval'] as const)(
  'by %s, a person with a profile comes into the app and nothing of an older session stays',
  async (flow) => {
    await storeData({ token: 'old', pendingOnboardingStep: 'follow-interests' }, 'user')
    const user = { id: 101, isProfileComplete: true }
    expect(await completeAuthSession({ responseObject: { ...session, user } }, flow, profile)).toBe(
      true,
    )
    expect(mmkvGetData('user')).toEqual({
      ...session,
      user,
      isLogin: true,
      isFirstTime: false,
      isProfileComplete: true,
    })
    expect(Store.getState().user).toMatchObject({ token: 't', isLogin: true, user })
    expect(resetToMainApp).toHaveBeenCalled()
  },
)

test.each([
  // `true`: the app counts the person as signed in before they have completed their profile.
  ['signIn', true, ''],
  ['registration', true, 'typed'],
  ['code', false, 'typed'],
  ['approval', false, ''],
] as const)(
  'by %s, a person without a profile gets to the form',
  async (flow, isLogin, password) => {
    expect(
      await completeAuthSession({ data: { ...session, user: { id: 7 } } }, flow, profile),
    ).toBe(true)
    const { user, auth } = Store.getState()
    expect(user).toMatchObject({ token: 't', isLogin, isProfileComplete: false })
    expect(auth.password).toBe(password)
    expect(mmkvGetData('user')).toMatchObject({ isLogin: true, isProfileComplete: false })
    expect(resetToProfileSetup).toHaveBeenCalledWith(profile)
  },
)

test.each([
  ['the same person', { email: profile.email }, '2001-03-05'],
  ['somebody else', { email: 'm@t.test', phone: '+8801711000001' }, ''],
])(
  'the profile form keeps earlier input only from the same person; typed by %s',
  async (_name, typedBy, dateOfBirth) => {
    Store.dispatch(updateAuth({ ...typedBy, dateOfBirth: '2001-03-05' }))
    await completeAuthSession({ ...session, user: { id: 7 } }, 'signIn', profile)
    expect(Store.getState().auth).toMatchObject({ phone: '', dateOfBirth })
  },
)

test.each([
  ['signIn', { ...session }, true],
  ['approval', { ...session }, false],
  ['code', { user: { id: 7 } }, false],
] as const)('by %s, %j is a session: %p', async (flow, response, isSession) => {
  expect(await completeAuthSession(response, flow)).toBe(isSession)
  expect(Store.getState().user.token).toBe(isSession ? 't' : null)
})

test('a late reply to an earlier sign-in does not replace the person who has signed in since', async () => {
  const responseFor = (id: number) => ({ token: `t${id}`, user: { id, isProfileComplete: true } })
  await completeAuthSession(responseFor(8), 'signIn')
  expect(await completeAuthSession(responseFor(7), 'approval')).toBe(true)
  expect(Store.getState().user).toMatchObject(responseFor(8))
})

test('a sign-in restores the autoplay setting of this phone', async () => {
  await storeData({ autoplayEnabled: false }, 'autoplay')
  await completeAuthSession({ ...session, user: { id: 7 } }, 'signIn')
  await new Promise((resolve) => setTimeout(resolve))
  expect(Store.getState().user.autoplayEnabled).toBe(false)
})
