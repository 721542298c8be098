import { runSignOutTasks } from '@/Core/Session/sessionTasks'
import { Store } from '@/Core/Store/store'
import { updateUser } from '@/Core/Store/userSlice'
import type { EditForm } from './editForm'
import { keepEdits, readKeptEdits } from './keptEdits'

const inDhaka = { latitude: 23.8, longitude: 90.4, pickedPlace: 'Dhaka' }
const before = { bio: '', location: 'Dhaka', ...inDhaka } as EditForm

it.each([
  ['another text', { bio: 'Tea' }, inDhaka, { ...before, bio: 'Tea' }],
  ['a floor in the same place', { location: 'Dhaka, 3rd floor' }, inDhaka, inDhaka],
  [
    'a typed place, which has no coordinates yet',
    { location: 'Sylhet', latitude: undefined, longitude: undefined, pickedPlace: undefined },
    {},
    { location: 'Sylhet', latitude: undefined, longitude: undefined, pickedPlace: undefined },
  ],
])('gives back %s once the app has started anew', async (_, edits, place, expected) => {
  Store.dispatch(updateUser({ token: 't', user: { user_id: 'u-nabila' } }))
  keepEdits('me', edits, place)
  // From here on it is read from the phone.
  await runSignOutTasks('clear', { token: 't', user: null })
  expect({ ...before, ...readKeptEdits('me') }).toMatchObject(expected)
  expect(readKeptEdits('page:pg-rannaghor')).toEqual({})
})
