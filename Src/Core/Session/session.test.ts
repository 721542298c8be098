import { authStorage, mmkvGetData } from '@/Core/Storage/authStorage'
import { getData, storeData } from '@/Core/Storage/storage'
import { Store } from '@/Core/Store/store'
import { logout, updateIsLoading } from '@/Core/Store/userSlice'
import { cacheStorage, generalStorage } from '@/Platform/stores/stores'
import { checkUser } from './checkUser'
import { logOut } from './logOut'
import { onSignOut } from './sessionTasks'
import { afterFirstContent, markFirstContentShown } from './startUp'

const storeAuth = (key: string, value: unknown) => authStorage.set(key, JSON.stringify(value))
const startApp = async () => {
  Store.dispatch(updateIsLoading(true))
  await Store.dispatch(checkUser())
  await new Promise((resolve) => setTimeout(resolve))
  return Store.getState()
}

beforeAll(async () => {
  markFirstContentShown()
  await new Promise((resolve) => afterFirstContent(() => resolve(undefined)))
})
beforeEach(() => {
  localStorage.clear()
  Store.dispatch(logout())
})

describe('at the start', () => {
  test('a stored session is restored synchronously', () => {
    storeAuth('user', { token: 't', isProfileComplete: 1, user: { id: 101 } })
    storeAuth('theme', { theme: 'dark' })
    void Store.dispatch(checkUser())
    const { user, dTheme } = Store.getState()
    expect(user).toMatchObject({ token: 't', isLogin: true, isLoading: false, theme: 'dark' })
    expect(user.isProfileComplete).toBe(true)
    expect(dTheme.theme).toBe('dark')
  })

  test.each([
    ['an empty token', { token: '' }],
    ['a number as token', { token: 7 }],
    ['no record', undefined],
  ])('%s is no session', async (_name, record) => {
    if (record) storeAuth('user', record)
    const { user } = await startApp()
    expect(user).toMatchObject({ isLogin: false, isLoading: false, isFirstTime: true })
    expect(mmkvGetData('isFirstTime')).toEqual({ isFirstTime: true })
  })

  test('a store that cannot be read leaves the person signed out, not waiting', async () => {
    authStorage.set('user', '{"token":')
    expect((await startApp()).user).toMatchObject({ isLogin: false, isLoading: false })
  })

  test('the session of an older version is migrated once, and unreadable values are deleted', async () => {
    await generalStorage.set('user', JSON.stringify({ token: 'old', user: { id: 1 } }))
    await generalStorage.set('theme', '{broken')
    expect((await startApp()).user).toMatchObject({ token: 'old', isLogin: true })
    expect(await generalStorage.get('user')).toBeNull()
    expect(await generalStorage.get('theme')).toBeNull()
  })

  test('an older session never comes back over a newer one', async () => {
    await generalStorage.set('user', JSON.stringify({ token: 'old' }))
    storeAuth('user', { token: 'new', user: { id: 1 } })
    expect((await startApp()).user.token).toBe('new')
    expect(await generalStorage.get('user')).toBeNull()
  })

  test('stored preferences are restored, except invalid ones', async () => {
    await storeData({ storyStyle: 'circle' }, 'storyStyle')
    await storeData({ reactionMode: 'middle' }, 'reactionMode')
    await storeData({ autoplayEnabled: false }, 'autoplay')
    expect((await startApp()).user).toMatchObject({
      storyStyle: 'circle',
      reactionMode: 'left',
      autoplayEnabled: false,
    })
  })
})

test('a sign-out that was interrupted by closing the app is finished at the next start', async () => {
  const restartApp = async () => {
    jest.resetModules()
    const core = {
      ...jest.requireActual<typeof import('@/Core/Store/store')>('@/Core/Store/store'),
      ...jest.requireActual<typeof import('./checkUser')>('./checkUser'),
      ...jest.requireActual<typeof import('./logOut')>('./logOut'),
      ...jest.requireActual<typeof import('./sessionTasks')>('./sessionTasks'),
    }
    await core.Store.dispatch(core.checkUser())
    return core
  }
  storeAuth('user', { token: 't', user: { id: 101 } })
  const firstRun = await restartApp()
  firstRun.onSignOut('send', () => new Promise(() => {}))
  void firstRun.Store.dispatch(firstRun.logOut())
  expect(mmkvGetData('user')).not.toBeNull()

  const { user } = (await restartApp()).Store.getState()
  expect(user).toMatchObject({ token: null, isLogin: false })
  expect(authStorage.keys()).toEqual(['isFirstTime'])
})

test('signing out lets waiting work go first, then leaves nothing of the person', async () => {
  storeAuth('user', { token: 't', user: { id: 101 } })
  storeAuth('appLockSettings', { enabled: true })
  cacheStorage.set('feed_cache', '[]')
  await storeData({ reactionMode: 'right' }, 'reactionMode')
  await storeData({ storyStyle: 'circle' }, 'storyStyle')
  // biome-ignore lint/suspicious/noDocumentCookie: as a payment page does it.
  document.cookie = 'payer=101; path=/'
  await startApp()
  const steps: unknown[] = []
  onSignOut('send', ({ token }) => void steps.push(['send', token, mmkvGetData('user') !== null]))
  onSignOut('after', ({ token }) => void steps.push(['after', token, mmkvGetData('user') !== null]))

  await Store.dispatch(logOut())

  expect(steps).toEqual([
    ['send', 't', true],
    ['after', 't', false],
  ])
  expect(authStorage.keys()).toEqual(['isFirstTime'])
  expect(cacheStorage.keys()).toEqual([])
  expect(document.cookie).toBe('')
  expect(await getData('reactionMode')).toBeNull()
  expect(await getData('storyStyle')).toEqual({ storyStyle: 'circle' })
  expect(Store.getState().user).toMatchObject({ token: null, isLogin: false, isFirstTime: false })
})

test('screens can save drafts when the server ends a session, but not when the person signs out', async () => {
  const keptTokens: unknown[] = []
  const removeTask = onSignOut('keep', () => void keptTokens.push(Store.getState().user.token))
  for (const sendPending of [true, false]) {
    storeAuth('user', { token: `asked: ${sendPending}`, user: { id: 101 } })
    await startApp()
    await Store.dispatch(logOut({ sendPending }))
  }
  expect(keptTokens).toEqual(['asked: false'])
  removeTask()
})
