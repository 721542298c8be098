/*
 * Tests posts through HTTP calls to a running test server: feed, access, edits, reactions, shares,
 * contests and watch time. One server serves all the tests, and its data is reset before each of
 * them, so a test may change or delete sample posts freely. Signing in gives a function that sends
 * calls as that person, while `client.send` takes a full path and needs the token as a header.
 */
import { startTestServer, type TestServer } from '../testClient'

let client: TestServer
/**
 * The feed test needs a long feed: more than five ads at every twelfth place take at least 72
 * entries.
 */
const startOver = () => client.send('POST', '/control/reset', { posts: 120 })
beforeAll(async () => {
  client = await startTestServer()
})
beforeEach(startOver)
afterAll(() => client.close())

type Shown = Record<string, unknown> & { post_id: string }
const idsOf = (response: { result: Shown[] }) => response.result.map(({ post_id }) => post_id)

/**
 * The content is plain text, not a real image; the file is presented as a photo by its MIME type.
 */
const photo = (name = 'a.png') => new File([Buffer.from('photo')], name, { type: 'image/png' })
/**
 * An array is appended entry by entry under the same name, which is how a form carries several
 * files in one field.
 */
const form = (fields: Record<string, string | File | File[]>) => {
  const formData = new FormData()
  for (const [name, value] of Object.entries(fields))
    for (const entry of [value].flat()) formData.append(name, entry)
  return formData
}

test('the feed goes on to its last post and then ends with an empty page', async () => {
  const nabila = await client.signIn('u-nabila')
  const seen: Shown[] = []
  // The placeholder entry only lets the first check of `page.length` pass. The body replaces it
  // before `push` runs, so it never gets into `seen`, and `seen.length` is the right offset for
  // the next call.
  for (let page = [{} as Shown]; page.length > 0; seen.push(...page))
    page = (await nabila('GET', `/feed?limit=25&offset=${seen.length}`)).result

  // Ads are left out of these checks, as they may repeat and do not follow the order of time.
  const ordinaryPosts = seen.filter(({ isSponsored }) => !isSponsored)
  expect(new Set(ordinaryPosts.map(({ post_id }) => post_id)).size).toBe(ordinaryPosts.length)
  const times = ordinaryPosts.map(({ created_at }) => created_at)
  expect(times).toEqual(times.toSorted().reverse())
  const adPositions = seen.flatMap(({ isSponsored }, index) => (isSponsored ? [index + 1] : []))
  // Places count from 1, so this expects exactly 12, 24, 36 and so on, without a gap. With 25
  // entries a page, place 36 is on the second page, which shows that counting does not restart
  // there.
  expect(adPositions).toEqual(adPositions.map((_, index) => (index + 1) * 12))
  expect(adPositions.length).toBeGreaterThan(5)
})

test('the feed can be filtered, and leaves out categories that the person has hidden', async () => {
  const nabila = await client.signIn('u-nabila')
  const feed = async (query: string) => (await nabila('GET', `/feed?limit=100&${query}`)).result
  const slugs = (posts: Shown[]) => new Set(posts.map((post) => (post.category as Shown)?.slug))

  expect([...slugs(await feed('type=BLOOD_REQUEST'))]).toEqual(['blood'])
  // The filter names only category 37, so finding `rickshaw-art` shows that subcategories are
  // included.
  expect(slugs(await feed('categoryIds=37'))).toContain('rickshaw-art')
  expect(slugs(await feed('categoryIds=37'))).not.toContain('food')
  const near = idsOf({ result: await feed('latitude=22.33&longitude=91.81') })
  expect(near).toContain('po-books')
  expect(near).not.toContain('po-sunset')

  // Hiding category 37 must also hide its subcategories, while an unrelated one such as `food`
  // stays.
  await nabila('PATCH', '/users/privacy-settings', { feed_filter_categories: ['37'] })
  const remainingSlugs = slugs(await feed(''))
  for (const slug of ['art', 'rickshaw-art', 'photography'])
    expect(remainingSlugs).not.toContain(slug)
  expect(remainingSlugs).toContain('food')
})

// Each row names a post, the people who can open it and those who can't. `nobody` stands for a
// caller who is not signed in.
test.each`
  post            | sees                        | doesNot
  ${'po-monsoon'} | ${['nobody', 'u-rafiq']}    | ${[]}
  ${'po-friends'} | ${['u-nabila', 'u-tanvir']} | ${['u-rafiq', 'u-farzana', 'nobody']}
  ${'po-removed'} | ${['u-nabila']}             | ${['u-tanvir', 'nobody']}
  ${'po-private'} | ${['u-sumaiya']}            | ${['u-tanvir', 'nobody']}
`('$post is there only for those who may see it', async ({ post, sees, doesNot }) => {
  for (const person of [...sees, ...doesNot]) {
    const call = person === 'nobody' ? client.call : await client.signIn(person)
    const isSeen = sees.includes(person)
    // The answer is 404 and not 403, so a hidden post looks the same as one that does not exist.
    // Comments and the feed have to agree with it.
    expect((await call('GET', `/posts/${post}`)).status).toBe(isSeen ? 200 : 404)
    expect((await call('GET', `/posts/${post}/comments`)).status).toBe(isSeen ? 200 : 404)
    expect(idsOf(await call('GET', '/feed?limit=100')).includes(post)).toBe(isSeen)
    // A reaction belongs to a person or page, so the like is tried only for people who are signed
    // in.
    if (!isSeen && person !== 'nobody')
      expect((await call('POST', `/posts/${post}/like`, { type: 'LOVE' })).status).toBe(404)
  }
})

test('only the author, or people who may post for the page, can edit, pin and delete a post', async () => {
  const nabila = await client.signIn('u-nabila')
  // Tanvir may answer messages of Nabila's page, but not create posts for it.
  const tanvir = await client.signIn('u-tanvir')
  for (const post of ['po-sunset', 'po-kacchi']) {
    const before = (await nabila('GET', `/posts/${post}`)).result
    // All three calls are sent before the first status is checked. Tanvir gets 403 here, not 404,
    // because he may see these posts but not change them.
    for (const refused of [
      await tanvir('PUT', `/posts/${post}`, form({ content: 'mine now' })),
      await tanvir('PUT', `/posts/${post}`, form({ is_pinned: 'true' })),
      await tanvir('DELETE', `/posts/${post}`),
    ]) {
      expect(refused.status).toBe(403)
    }
    // Comparing the whole post shows that no refused call changed a part of it.
    expect((await nabila('GET', `/posts/${post}`)).result).toEqual(before)

    const pinned = await nabila('PUT', `/posts/${post}`, form({ is_pinned: 'true' }))
    // Pinning may change no other field of the answer.
    expect(pinned.result).toEqual({ ...before, is_pinned: true })
    expect((await nabila('DELETE', `/posts/${post}`)).status).toBe(200)
    expect((await nabila('GET', `/posts/${post}`)).status).toBe(404)
  }
})

test('an edit keeps the photos that it names and puts new ones behind them', async () => {
  const nabila = await client.signIn('u-nabila')
  const urlsOf = (post: Shown) => (post.media as Shown[]).map(({ media_url }) => media_url)
  const before = urlsOf((await nabila('GET', '/posts/po-seven')).result)

  // Without `keptMedia`, an edit of the text leaves all photos in place.
  const withNewText = await nabila('PUT', '/posts/po-seven', form({ content: 'Again' }))
  expect(urlsOf(withNewText.result)).toEqual(before)

  // The kept photos are named in the order 4, 1 but come back as 1, 4: `keptMedia` chooses photos
  // and does not reorder them.
  const keptMedia = JSON.stringify([before[4], before[1]])
  const edited = await nabila('PUT', '/posts/po-seven', form({ keptMedia, media: photo() }))
  expect(urlsOf(edited.result)).toEqual([before[1], before[4], expect.stringMatching(/^http/)])
  // The second edit sent no `content`, so the text of the first one remains.
  expect(edited.result.content).toBe('Again')
})

test('a reaction is set, replaced and ended, also for a page', async () => {
  const [nabila, tanvir] = [await client.signIn('u-nabila'), await client.signIn('u-tanvir')]
  const total = async () => (await nabila('GET', '/posts/po-awake')).result.likes_count
  const react = (body: unknown) => nabila('POST', '/posts/po-awake/like', body)

  expect((await react({ type: 'LOVE' })).result).toEqual({
    liked: true,
    reactionType: 'LOVE',
    reactionCounts: [{ type: 'LOVE', count: 1 }],
    likeCount: 1,
  })
  await react({ type: 'LOVE' })
  // One person has at most one reaction, so only HAHA is left, with a count of 1.
  expect((await react({ type: 'HAHA' })).result.reactionCounts).toEqual([
    { type: 'HAHA', count: 1 },
  ])
  // The page counts as an actor of its own: Nabila's HAHA and the page's CARE make 2.
  await react({ type: 'CARE', pageId: '103' })
  expect(await total()).toBe(2)
  const asPage = await nabila('GET', '/posts/po-awake?pageId=103')
  expect(asPage.result.reaction_type).toBe('CARE')
  // A body without `type` ends Nabila's own reaction. The remaining 1 is the page's CARE.
  expect((await react({})).result).toMatchObject({ liked: false, reactionType: null, likeCount: 1 })

  const foreign = { type: 'SAD', pageId: 'pg-rannaghor' }
  expect((await tanvir('POST', '/posts/po-awake/like', foreign)).status).toBe(403)
  expect((await react({ type: 'MEH' })).status).toBe(400)
  // Neither the foreign page nor the unknown reaction has added to the count.
  expect(await total()).toBe(1)
})

test('a shared post contains the original one, whose share count goes up', async () => {
  const nabila = await client.signIn('u-nabila')
  // Read before sharing, so the test does not depend on how many shares the sample post starts
  // with.
  const { shares_count } = (await nabila('GET', '/posts/po-monsoon')).result
  const shared = await nabila('GET', '/posts/po-share-colours')
  expect(shared.result.original_post).toMatchObject({ layout: 'background' })

  const response = await client.send(
    'POST',
    '/api/v2/posts',
    form({ type: 'NORMAL', content: '', sharedPostId: 'po-monsoon' }),
    { authorization: `Bearer ${nabila.token}` },
  )
  expect(response.result.original_post.post_id).toBe('po-monsoon')
  expect((await nabila('GET', '/posts/po-monsoon')).result.shares_count).toBe(shares_count + 1)
})

test('a contest takes one entry of the right kind from each person', async () => {
  const arif = await client.signIn('u-arif')
  // `fields` comes last, so a test can replace the default contest or text.
  const enter = (fields: Record<string, string | File | File[]>) =>
    client.send(
      'POST',
      '/api/v2/posts',
      form({ contestId: 'co-rain', content: 'Rain', ...fields }),
      {
        authorization: `Bearer ${arif.token}`,
      },
    )
  const video = new File([Buffer.from('film')], 'a.mp4', { type: 'video/mp4' })
  // The refused video does not use up Arif's entry: the photo after it is accepted, and only the
  // second photo gets 409.
  expect((await enter({ media: video })).status).toBe(400)
  const entry = (await enter({ media: photo() })).result
  expect(entry).toMatchObject({ contestId: 'co-rain', vote_count: 0 })
  expect(entry.contestRank).toBeUndefined()
  expect((await enter({ media: photo() })).status).toBe(409)

  // The same call votes and takes the vote back, so the count goes from 188 to 189 and back to
  // 188.
  const vote = () => arif('POST', '/contests/po-rain-2/vote', {})
  expect((await vote()).result).toEqual({ voted: true, voteCount: 189 })
  expect((await vote()).result).toEqual({ voted: false, voteCount: 188 })
})

test('what people watch becomes what they are interested in', async () => {
  const nabila = await client.signIn('u-nabila')
  const v2 = (method: string, path: string, body?: unknown) =>
    client.send(method, `/api/v2/activity/${path}`, body, {
      authorization: `Bearer ${nabila.token}`,
    })
  // The persona starts empty, so the interests at the end come from the calls below.
  expect((await v2('GET', 'persona')).result).toEqual({})
  const entry = { activityType: 'WATCH_TIME', occurredAt: new Date().toISOString() }
  const entries = [
    { ...entry, postId: 'po-modern', watchTimeSeconds: 4 },
    { ...entry, postId: 'gone', watchTimeSeconds: 40 },
    { ...entry, targetUserId: 'u-arif', activityType: 'PROFILE_VISIT' },
  ]
  // All three entries are accepted, even the one whose post is `gone` and the profile visit, which
  // has no post.
  expect((await v2('POST', 'sync', { entries })).result).toEqual({ accepted: 3 })
  expect((await v2('POST', 'sync', { entries: [{ postId: 1 }] })).status).toBe(400)
  const items = [{ post_id: 'po-art', postId: 'po-art', watch_time_seconds: 9 }]
  const batch = await nabila('POST', '/posts/watch-time/batch', { items })
  expect(batch.result).toEqual({ accepted: 1 })
  // Both routes feed the same persona, and the order of the interests is part of the check.
  expect((await v2('GET', 'persona')).result.persona.interests).toEqual(['Art', 'Hills'])
})
