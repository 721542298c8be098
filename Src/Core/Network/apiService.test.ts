import { runSignOutTasks } from '@/Core/Session/sessionTasks'
import { Store } from '@/Core/Store/store'
import { apiService } from './apiService'

const tea = apiService.injectEndpoints({
  endpoints: (build) => ({ tea: build.query({ queryFn: () => ({ data: 'milk tea' }) }) }),
})

test('keeps the replies of a person until they sign out', async () => {
  await Store.dispatch(tea.endpoints.tea.initiate(undefined))
  const kept = () => tea.endpoints.tea.select(undefined)(Store.getState() as never).data
  expect(kept()).toBe('milk tea')
  await runSignOutTasks('clear', { token: null, user: null })
  expect(kept()).toBeUndefined()
})
