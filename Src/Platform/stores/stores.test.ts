import { openStore } from './openStore'
import { authStorage, cacheStorage, generalStorage, onStorageFull, phoneStorage } from './stores'

beforeEach(() => localStorage.clear())

it('empties one store and leaves the others', async () => {
  const changed = jest.fn()
  const unsubscribe = authStorage.onChange('session', changed)
  authStorage.set('session', 'token')
  phoneStorage.set('session', 'of the phone')
  await generalStorage.set('session', 'general')
  authStorage.clear()
  expect(authStorage.get('session')).toBeUndefined()
  expect(authStorage.keys()).toEqual([])
  expect(phoneStorage.get('session')).toBe('of the phone')
  expect(await generalStorage.get('session')).toBe('general')
  expect(changed).toHaveBeenCalledTimes(2)
  unsubscribe()
  authStorage.set('session', 'again')
  expect(changed).toHaveBeenCalledTimes(2)
})

it('removes cleared values from the file too', () => {
  const values = new Map<string, string>()
  let file: string[] = []
  const store = openStore(() => ({
    get: (key) => values.get(key),
    set(key, text) {
      values.set(key, text)
      file.push(text)
    },
    remove: (key) => void values.delete(key),
    keys: () => [...values.keys()],
    trim() {
      file = [...values.values()]
    },
  }))
  store.set('feed', 'posts')
  store.set('chat', 'hello')
  store.set('chat', 'hello again')
  store.clear((key) => key === 'feed')
  expect(file).toEqual(['hello again'])
  store.set('draft', 'a secret')
  store.remove('draft')
  store.trim()
  expect(file).toEqual(['hello again'])
  store.clear()
  expect(file).toEqual([])
})

it('when the storage is full, deletes data that can be fetched again and retries the write', () => {
  const limit = 5_000_000
  cacheStorage.set('feed', 'x'.repeat(limit - 1000))
  expect(() => authStorage.set('session', 't'.repeat(2000))).toThrow()

  onStorageFull(() => cacheStorage.remove('feed'))
  authStorage.set('session', 't'.repeat(2000))
  expect(authStorage.get('session')).toHaveLength(2000)
  expect(cacheStorage.get('feed')).toBeUndefined()
  expect(() => authStorage.set('session', 'x'.repeat(limit + 1))).toThrow()
})
