const WORDS = 'Rain over Sylhet since the morning'

const session = {
  token: 'token',
  refreshToken: 'refresh-token',
  user: { id: 'u-nabila', name: 'Nabila Rahman' },
  isLogin: true,
  isProfileComplete: true,
}
const post = { id: 'po-rain', content: WORDS, user: { id: 'u-rafi', name: 'Rafi Ahmed' } }

/** What the app begins with, and the words that its first screen then shows. */
export const starts = {
  onNewPhone: { words: 'Get Started' },
  signedIn: {
    words: WORDS,
    stored: { 'tarnivel-auth': { user: JSON.stringify(session) } },
    answer: (address) => ({
      success: true,
      responseObject: address.endsWith('/feed?limit=15') ? [post] : [],
    }),
  },
  empty: { words: 'Row 1' },
}
