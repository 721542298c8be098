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
  async (_, isBehind) => {
    let stored = grant
    const approved = { ...grant, status: 'ACCEPTED' }
    jest
      .spyOn(pageAccess, 'fetchPageAccess')
      .mockImplementation(async (_, { status }) =>
        stored.status === status ? [stored as PageAccessGrant] : [],
      )
    let answer = () => {}
    jest.spyOn(pageAccess, 'updatePageAccess').mockReturnValue(
      new Promise((resolve) => {
        answer = () => resolve({} as never)
      }),
    )
    const { result } = renderHook(() => usePageAccess('pg-tea'))
    const shown = () => result.current.grants.rows.map(({ user }) => user.name)
    await act(async () => {})
    expect(shown()).toEqual(['Rafiq'])
    const approving = result.current.change(grant as PageAccessGrant, {}, 'ACCEPTED')
    if (!isBehind) stored = approved
    await act(async () => result.current.setStatus('ACCEPTED'))
    expect(shown()).toEqual(isBehind ? [] : ['Rafiq'])
    stored = approved
    await act(async () => {
      answer()
      await approving
    })
    expect(shown()).toEqual(['Rafiq'])
  },
)
