const WORDS = 'Rain over Sylhet since the morning'

const session = {
  token: 'token',
  refreshToken: 'refresh-token',
  user: { id: 'u-nabila', name: 'Nabila Rahman' },
  isLogin: true,
  isProfileComplete: true,
}
const author = { id: 'u-rafi', name: 'Rafi Ahmed' }
/** A whole page, as the server sends it. */
const posts = Array.from({ length: 15 }, (_, at) => ({
  id: `po-${at}`,
  content: at ? `Post ${at}` : WORDS,
  user: author,
}))

/** What the app kept of them the last time. */
const storedPosts = posts.map(({ id, content, user }) => ({
  id,
  postTemplateType: 'normalPost',
  postDetails: content,
  userDetails: { userId: user.id, name: user.name },
}))

/** What the app begins with, and the words that its first screen then shows. */
export const starts = {
  onNewPhone: { words: 'Get Started' },
  signedIn: {
    words: WORDS,
    stored: { 'tarnivel-auth': { user: JSON.stringify(session) } },
    answer: (address) => ({
      success: true,
      responseObject: address.endsWith('/feed?limit=15') ? posts : [],
    }),
  },
  // Without an answer of the server.
  signedInAgain: {
    words: WORDS,
    stored: {
      'tarnivel-auth': { user: JSON.stringify(session) },
      'tarnivel-cache': {
        feed_cache: JSON.stringify({
          version: 2,
          scopes: { 'feed-filter:all::feed-type:all': storedPosts },
        }),
      },
    },
  },
  empty: { words: 'Row 1' },
}
