import { generalStorage } from '@/Platform/stores/stores'
import { mapBackendPosts } from '@/Services/Posts/reading/mapPost'
import { serverPost } from '@/Services/Posts/reading/testing/serverPosts'

const createPost = (id: number) => {
  const [item] = mapBackendPosts([serverPost({ id, post_id: `p-${id}` })])
  if (!item) throw new Error('No post')
  return item
}

/** Loads the module again, as after a start of the app. `stored`: written to the store before. */
async function startApp(stored?: unknown) {
  if (stored !== undefined) await generalStorage.set('savedPosts', JSON.stringify(stored))
  jest.resetModules()
  return require('./savedPosts') as typeof import('./savedPosts')
}

beforeEach(() => generalStorage.remove('savedPosts'))

test('a post is saved, found after the next start, and taken out again', async () => {
  const first = await startApp()
  expect(await first.toggleSavedPost(createPost(1))).toMatchObject({ saved: true })
  await first.toggleSavedPost(createPost(2))

  const restarted = await startApp()
  expect((await restarted.readSavedPosts()).map(({ key }) => key)).toEqual(['p-2', 'p-1'])
  expect(await restarted.isPostSaved(1, 'p-1')).toBe(true)
  expect(await restarted.isPostSaved(1)).toBe(false)
  expect(await restarted.toggleSavedPost(createPost(1))).toMatchObject({ saved: false })
  expect(await restarted.isPostSaved(1, 'p-1')).toBe(false)
})

test('overlapping changes are all kept, up to 200 posts', async () => {
  const { toggleSavedPost, readSavedPosts } = await startApp()
  await Promise.all(Array.from({ length: 201 }, (_, id) => toggleSavedPost(createPost(id))))
  const keys = (await readSavedPosts()).map(({ key }) => key)
  expect([keys.length, keys[0], keys.at(-1)]).toEqual([200, 'p-200', 'p-1'])
  await expect(toggleSavedPost({ ...createPost(1), id: '', post_id: '' })).rejects.toThrow(
    'key is missing',
  )
})

test('removing a post does not make the next page skip one', async () => {
  const { createSavedPostPager, toggleSavedPost } = await startApp()
  for (let id = 1; id <= 12; id++) await toggleSavedPost(createPost(id))
  const nextPage = createSavedPostPager()
  const first = await nextPage(true)
  expect([first.rows.length, first.rows.at(-1)?.id, first.hasMore]).toEqual([10, 3, true])
  await toggleSavedPost(createPost(7))
  const { rows, hasMore } = await nextPage(false)
  expect([rows.map(({ id }) => id), hasMore]).toEqual([[2, 1], false])
})

test('drops the oldest posts when the list gets too large for the phone to read', async () => {
  const { readSavedPosts, toggleSavedPost } = await startApp()
  const postDetails = 'ব'.repeat(100_000)
  for (let id = 1; id <= 8; id++) await toggleSavedPost({ ...createPost(id), postDetails })
  expect((await readSavedPosts()).map(({ post }) => post.id)).toEqual([8, 7, 6, 5, 4])
})

test('posts that are not public show only to the person who saved them', async () => {
  const { readSavedPosts, toggleSavedPost } = await startApp()
  const { Store } = require('@/Core/Store/store') as typeof import('@/Core/Store/store')
  const { updateUser } =
    require('@/Core/Store/userSlice') as typeof import('@/Core/Store/userSlice')
  const signIn = (user_id: string) => Store.dispatch(updateUser({ user: { user_id } }))
  const savedKeys = async () => (await readSavedPosts()).map(({ key }) => key)
  signIn('u-nabila')
  await toggleSavedPost({ ...createPost(1), visibility: 'FRIENDS' })
  await toggleSavedPost({ ...createPost(2), visibility: 'PUBLIC' })

  signIn('u-tanvir')
  expect(await savedKeys()).toEqual(['p-2'])
  expect(await toggleSavedPost(createPost(1))).toMatchObject({ saved: true })
  await toggleSavedPost(createPost(1))
  signIn('u-nabila')
  expect(await savedKeys()).toEqual(['p-2', 'p-1'])
})

test('stored entries that are no posts are left out', async () => {
  const old = { savedAt: '2025-01-01T00:00:00.000Z', key: ' ', post: createPost(1) }
  const broken = [null, { post: { id: 2 } }, { post: { postTemplateType: 'default' } }]
  const { readSavedPosts } = await startApp([...broken, old, { post: createPost(3) }])
  expect((await readSavedPosts()).map(({ key }) => key)).toEqual(['p-3', 'p-1'])
  expect(await (await startApp('no list')).readSavedPosts()).toEqual([])
})

test('a failed read does not lead to overwriting the store', async () => {
  await (await startApp()).toggleSavedPost(createPost(1))
  const { toggleSavedPost, readSavedPosts } = await startApp()
  const { generalStorage: store } =
    require('@/Platform/stores/stores') as typeof import('@/Platform/stores/stores')
  jest.spyOn(store, 'get').mockRejectedValueOnce(new Error('The store is busy'))
  await expect(toggleSavedPost(createPost(2))).rejects.toThrow('busy')
  await toggleSavedPost(createPost(2))
  expect((await readSavedPosts()).map(({ key }) => key)).toEqual(['p-2', 'p-1'])
})

test('a post that could not be stored is not said to be saved, and the others stay', async () => {
  const { toggleSavedPost, readSavedPosts } = await startApp()
  const { generalStorage: store } =
    require('@/Platform/stores/stores') as typeof import('@/Platform/stores/stores')
  await toggleSavedPost(createPost(1))
  jest.spyOn(store, 'set').mockRejectedValueOnce(new Error('The phone is full'))
  await expect(toggleSavedPost(createPost(2))).rejects.toThrow('full')
  expect((await readSavedPosts()).map(({ key }) => key)).toEqual(['p-1'])
})

test('a promoted post is saved without its promotion', async () => {
  const promoted = { ...createPost(1), isSponsored: true, sponsoredMeta: { campaignId: 'ad-1' } }
  // Older versions also stored the promotion.
  const { readSavedPosts, toggleSavedPost } = await startApp([{ key: 'p-1', post: promoted }])
  await toggleSavedPost({ ...promoted, id: 2, post_id: 'p-2' })
  for (const { post } of await readSavedPosts()) {
    expect(post.isSponsored).toBeFalsy()
    expect(post.sponsoredMeta).toBeUndefined()
  }
  expect(await readSavedPosts()).toHaveLength(2)
})
