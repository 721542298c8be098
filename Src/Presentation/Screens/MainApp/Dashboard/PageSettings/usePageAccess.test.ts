import { act, renderHook } from '@testing-library/react'
import type { PageAccessGrant } from '@/Core/types'
import * as pageAccess from '@/Services/Pages/pageAccess'
import { usePageAccess } from './usePageAccess'

const grant = { id: 1, user: { user_id: 'u-rafiq', name: 'Rafiq' }, status: 'PENDING' }

it.each([
  ['shows the person, even if it was loaded before the change', true],
  ['still shows the person, if it was loaded after the change', false],
])(
  'after approving somebody, the tab of accepted people, opened at once, %s',
  async (_, isStale) => {
    let stored = grant
    const approvedGrant = { ...grant, status: 'ACCEPTED' }
    jest
      .spyOn(pageAccess, 'fetchPageAccess')
      .mockImplementation(async (_, { status }) =>
        stored.status === status ? [stored as PageAccessGrant] : [],
      )
    let respond = () => {}
    jest.spyOn(pageAccess, 'updatePageAccess').mockReturnValue(
      new Promise((resolve) => {
        respond = () => resolve({} as never)
      }),
    )
    const { result } = renderHook(() => usePageAccess('pg-tea'))
    const shownNames = () => result.current.grants.rows.map(({ user }) => user.name)
    await act(async () => {})
    expect(shownNames()).toEqual(['Rafiq'])
    const approval = result.current.change(grant as PageAccessGrant, {}, 'ACCEPTED')
    if (!isStale) stored = approvedGrant
    await act(async () => result.current.setTabStatus('ACCEPTED'))
    expect(shownNames()).toEqual(isStale ? [] : ['Rafiq'])
    stored = approvedGrant
    await act(async () => {
      respond()
      await approval
    })
    expect(shownNames()).toEqual(['Rafiq'])
  },
)
