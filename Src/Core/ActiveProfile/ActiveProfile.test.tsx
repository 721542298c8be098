/*
 * Checks which profile a session acts as on three levels: the stored selection alone, the mapping
 * from person and page to an actor, and the mounted provider together with the store. Storage and
 * `Store` are shared by all tests here, so the table tests write their own stored value first and
 * the provider tests reset both before each run.
 */
import { act, renderHook, waitFor } from '@testing-library/react'
import type { PropsWithChildren } from 'react'
import { Provider } from 'react-redux'
import { Store } from '@/Core/Store/store'
import { logout, updateIsLoading, updateUser } from '@/Core/Store/userSlice'
import { generalStorage } from '@/Platform/stores/stores'
import { ActiveProfileProvider, useActiveProfile } from './ActiveProfile'
import { createActor, readPersonFields } from './actor'
import { type ActivePage, getActiveProfileSelection } from './selection'

const page: ActivePage = {
  id: 103,
  page_id: 'pg-rannaghor',
  name: 'Rannaghor Diary',
  username: 'rannaghor',
  category: 'Food',
  image: null,
}
const personal = { type: 'personal' } as const
const asPage = { type: 'page', page } as const
/**
 * Writes the raw JSON, not through `setActiveProfileSelection`, so that a bare selection without
 * an owner can be stored too.
 */
const storeSelection = (value: unknown) =>
  generalStorage.set('activeProfile', JSON.stringify(value))
/**
 * A missing entry and a stored "null" both read as null, so the first row below counts as not kept
 * although nothing deletes it.
 */
const readStored = async () => JSON.parse((await generalStorage.get('activeProfile')) ?? 'null')

describe('restores the right profile at the start', () => {
  const ownChoice = { ownerUserId: 'u-nabila', selection: asPage }
  // Columns: stored value, requesting user, expected selection, whether the entry survives. A
  // nameless page is rejected before owners are compared, so it yields personal without being
  // deleted.
  it.each([
    ['nothing is stored', null, 'u-nabila', personal, false],
    ['the person stored it', ownChoice, 'u-nabila', asPage, true],
    ['somebody else stored it', ownChoice, 'u-tanvir', personal, false],
    [
      'it was stored while signed out',
      { ...ownChoice, ownerUserId: null },
      'u-nabila',
      personal,
      false,
    ],
    ['an older version stored it', asPage, 'u-nabila', personal, false],
    ['an older version stored it, and nobody is signed in yet', asPage, undefined, asPage, true],
    [
      'the stored page has no name',
      { ...ownChoice, selection: { type: 'page', page: {} } },
      'u-nabila',
      personal,
      true,
    ],
  ])('if %s', async (_, value, owner, expected, isKept) => {
    await storeSelection(value)
    expect(await getActiveProfileSelection(owner)).toEqual(expected)
    expect((await readStored()) !== null).toBe(isKept)
  })
})

// Only the listed fields are compared. In the page row, the missing `user_id` makes `userId` fall
// back to "7", while `pageId` stays the number 103 and `ids` holds text.
it.each([
  [
    'a person under both their ids',
    { id: 7, user_id: 'u-7', name: 'User', first_name: 'Mitu', is_private: true },
    undefined,
    { isPage: false, userId: 'u-7', key: 'u-7', ids: ['u-7', '7'], name: 'Mitu', isPrivate: true },
  ],
  [
    'a page, whose person stays known',
    { id: 7, name: 'Mitu' },
    page,
    { isPage: true, userId: '7', pageId: 103, key: 'pg-rannaghor', ids: ['pg-rannaghor', '103'] },
  ],
  [
    'a person whom the server describes in other words',
    { id: 7, image: '', photo_url: 'https://a.example/7.jpg', isPrivate: true },
    undefined,
    { image: 'https://a.example/7.jpg', isPrivate: true },
  ],
  ['nobody', null, undefined, { isPage: false, userId: '', key: '', ids: [], name: '' }],
])('names %s', (_, person, actingPage, actor) => {
  expect(createActor(readPersonFields(person), actingPage)).toMatchObject(actor)
})

describe('acting as a page', () => {
  const wrapper = ({ children }: PropsWithChildren) => (
    <Provider store={Store}>
      <ActiveProfileProvider>{children}</ActiveProfileProvider>
    </Provider>
  )
  const signIn = (user_id: string) => Store.dispatch(updateUser({ token: 't', user: { user_id } }))
  const start = () => renderHook(useActiveProfile, { wrapper }).result

  beforeEach(async () => {
    await generalStorage.remove('activeProfile')
    // The provider reads no storage while `isLoading` is true.
    Store.dispatch(updateIsLoading(false))
    signIn('u-nabila')
  })

  it('comes back at the next start and ends with the session', async () => {
    await storeSelection({ ownerUserId: 'u-nabila', selection: asPage })
    const result = start()
    await waitFor(() => expect(result.current.pageId).toBe(103))
    act(() => void Store.dispatch(logout()))
    // Needs no waiting: the choice's owner no longer matches, so the same render falls back to
    // personal. Only the deletion from storage is asynchronous.
    expect(result.current).toMatchObject({ activeProfile: personal, isPageMode: false })
    await waitFor(async () => expect(await readStored()).toBeNull())
  })

  it('never carries over to another person', async () => {
    const result = start()
    act(() => result.current.setProfile(asPage))
    expect(result.current.isPageMode).toBe(true)
    act(() => void signIn('u-tanvir'))
    expect(result.current.isPageMode).toBe(false)
    await waitFor(async () => expect(await readStored()).toBeNull())
    // Checked again because the new user's storage read has finished by now and could have brought
    // the page back.
    expect(result.current.isPageMode).toBe(false)
  })

  it('keeps the newest choice when an older one is still being read', async () => {
    await storeSelection({ ownerUserId: 'u-nabila', selection: asPage })
    const result = start()
    // Mounting takes version 1, this read 2 and `setProfile` 3, so the read finds 2 outdated and
    // drops the stored page.
    const refreshing = result.current.refresh()
    act(() => result.current.setProfile(personal))
    await act(() => refreshing)
    expect(result.current.activeProfile).toEqual(personal)
    expect(await readStored()).toEqual({ ownerUserId: 'u-nabila', selection: personal })
  })
})
