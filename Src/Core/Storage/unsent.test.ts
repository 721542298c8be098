import { runSignOutTasks } from '@/Core/Session/sessionTasks'
import { Store } from '@/Core/Store/store'
import { logout, updateUser } from '@/Core/Store/userSlice'
import { createDraftStore, hasUnsent, listUnsentFiles, readUnsent, storeUnsent } from './unsent'

const signIn = (user_id: string) => Store.dispatch(updateUser({ token: 't', user: { user_id } }))
const session = { token: 't', user: null }

test('drafts are kept per person when the server ends a session, and deleted when the person signs out', async () => {
  const comments = createDraftStore('comments')
  const photos = [{ address: 'file:///lasting/kites.jpg' }]
  signIn('u-nabila')
  comments.keep('po-1', 'Half a sentence')
  storeUnsent('posts', 'u-nabila', { new: { photos } })
  // The server ends the session.
  await runSignOutTasks('clear', session)

  // A guest does not see the drafts.
  Store.dispatch(logout())
  expect(comments.read('po-1')).toBeUndefined()
  signIn('u-tanvir')
  expect([comments.read('po-1'), hasUnsent('u-tanvir')]).toEqual([undefined, false])
  comments.keep('po-1', 'Mine')
  expect(listUnsentFiles()).toEqual(['file:///lasting/kites.jpg'])
  await runSignOutTasks('send', session)
  comments.keep('po-1', 'Still typing')
  await runSignOutTasks('clear', session)
  expect(hasUnsent('u-tanvir')).toBe(false)

  signIn('u-nabila')
  expect(comments.read('po-1')).toBe('Half a sentence')
  expect(readUnsent('posts', 'u-nabila')).toEqual({ new: { photos } })
})
