// Test data for the benchmarks: what is stored on the phones, and what the server responds.
const user = { id: 'u-nabila', user_id: 'u-nabila', name: 'Nabila Rahman' }
const session = {
  token: 'token',
  refreshToken: 'refresh-token',
  user,
  isLogin: true,
  isProfileComplete: true,
}
const author = { id: 'u-rafi', name: 'Rafi Ahmed' }
const FIRST_WORDS = 'Rain over Sylhet since the morning'

/** A page of the feed. */
const posts = Array.from({ length: 15 }, (_, i) => ({
  id: `po-${i}`,
  content: i ? `Post ${i}` : FIRST_WORDS,
  user: author,
}))

/** The same posts, as the app caches them. */
const storedPosts = posts.map(({ id, content, user }) => ({
  id,
  postTemplateType: 'normalPost',
  postDetails: content,
  userDetails: { userId: user.id, name: user.name },
}))

/** Somebody who opens the app for the first time. */
export const newcomer = { words: 'Get Started' }

/** A signed-in person, for whom the server has a feed. */
export const member = {
  user,
  words: FIRST_WORDS,
  stored: { 'tarnivel-auth': { user: JSON.stringify(session) } },
  answers: { '/feed?limit=15': posts },
}

/** The same person with a cached feed, while the server refuses all requests. */
export const offlineMember = {
  words: FIRST_WORDS,
  stored: {
    ...member.stored,
    'tarnivel-cache': {
      feed_cache: JSON.stringify({
        version: 2,
        scopes: { 'feed-filter:all::feed-type:all': storedPosts },
      }),
    },
  },
}
