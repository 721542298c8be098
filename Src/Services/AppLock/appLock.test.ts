import { runSignOutTasks } from '@/Core/Session/sessionTasks'
import { Store } from '@/Core/Store/store'
import { updateUser } from '@/Core/Store/userSlice'
import { changeLock, onceUnlocked } from './appLock'

it('holds back what others could answer, and drops it when the person signs out instead', async () => {
  const seen: string[] = []
  Store.dispatch(updateUser({ token: 't', isLogin: true, isProfileComplete: true }))
  changeLock({ type: 'pinSet', passcode: '135790' })
  onceUnlocked(() => seen.push('in use'))
  changeLock({ type: 'left' })
  onceUnlocked(() => seen.push('after the PIN'))
  expect(seen).toEqual(['in use'])
  changeLock({ type: 'opened' })
  expect(seen).toEqual(['in use', 'after the PIN'])

  changeLock({ type: 'left' })
  onceUnlocked(() => seen.push('for the next person'))
  await runSignOutTasks('clear', { token: 't', user: null })
  expect(seen).toHaveLength(2)
})
