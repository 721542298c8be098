import { act, renderHook } from '@testing-library/react'
import { runSignOutTasks } from '@/Core/Session/sessionTasks'
import { createDraftStore } from '@/Core/Storage/unsent'
import { Store } from '@/Core/Store/store'
import { updateUser } from '@/Core/Store/userSlice'
import { usePersistedForm } from './usePersistedForm'

interface Form {
  name: string
  cover?: { address: string }
  photos: string[]
}

const mockFiles = new Set<string>()

jest.mock('@/Platform/files/files', () => ({
  isLasting: (file: string) => file.includes('lasting'),
  makeLasting: async (file: string) => {
    const lastingFile = file.replace('cache', 'lasting')
    mockFiles.add(lastingFile)
    return lastingFile
  },
  fileInfo: async (file: string) => (mockFiles.has(file) ? {} : null),
  deleteFile: async (file: string) => void mockFiles.delete(file),
}))

const store = createDraftStore('pages')
const empty: Form = { name: '', photos: [] }

async function openForm() {
  const { result } = renderHook(() =>
    usePersistedForm<Form>({
      store,
      storageKey: 'form',
      empty,
      files: ['cover', 'photos'],
      isWorthKeeping: ({ name, cover }) => Boolean(name || cover),
    }),
  )
  await act(async () => {})
  return {
    now: () => result.current.form,
    edit: (fields: Partial<Form>) => act(() => result.current.edit(fields)),
    forget: () => act(() => result.current.forget()),
    result,
  }
}

/** Clears the store's memory, so that the form is read from storage as after a restart. */
const restart = () => act(() => runSignOutTasks('clear', { token: 't', user: null }))

beforeEach(() => {
  mockFiles.clear()
  Store.dispatch(updateUser({ token: 't', user: { user_id: 'u-nabila' } }))
  store.keep('form', undefined)
})

test('restores the form and its files after a restart, except files that Android has deleted', async () => {
  const first = await openForm()
  await first.edit({ name: 'Tea' })
  await first.edit({ cover: { address: 'file:///cache/cup.jpg' } })
  await first.edit({ photos: ['file:///cache/pot.jpg', 'file:///cache/leaf.jpg'] })
  mockFiles.delete('file:///lasting/pot.jpg')
  await restart()
  expect((await openForm()).now()).toEqual({
    name: 'Tea',
    cover: { address: 'file:///lasting/cup.jpg' },
    photos: ['file:///lasting/leaf.jpg'],
  })
})

test('deletes its files when it is cleared, also one that was still being copied', async () => {
  const { edit, forget, now, result } = await openForm()
  await edit({ cover: { address: 'file:///cache/cup.jpg' } })
  await edit({ cover: { address: 'file:///cache/pot.jpg' } })
  expect([...mockFiles]).toEqual(['file:///lasting/pot.jpg'])
  await act(async () => {
    const late = result.current.edit({ cover: { address: 'file:///cache/leaf.jpg' } })
    result.current.forget()
    await late
  })
  forget()
  expect(now()).toEqual(empty)
  expect([...mockFiles]).toEqual([])
})

test('a form that is not worth keeping is gone after a restart', async () => {
  const { edit, now } = await openForm()
  await edit({ name: 'Tea' })
  await edit({ name: '', photos: ['file:///lasting/leaf.jpg'] })
  expect(now().photos).toHaveLength(1)
  await restart()
  expect((await openForm()).now()).toEqual(empty)
})
