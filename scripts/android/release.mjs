// Checks the settings of a release build.
const NEEDED = [
  ['EXPO_PUBLIC_BASE_URL', 'the address of the server'],
  ['EXPO_PUBLIC_STORE_KEY', 'encrypts what the app stores: the same in every release'],
  ['EXPO_PUBLIC_CLIENT_PASSPHRASE', 'shared with the server'],
  ['EXPO_PUBLIC_SERVER_PASSPHRASE', 'shared with the server'],
]

const SIGNING = [
  'ANDROID_KEYSTORE_FILE',
  'ANDROID_KEYSTORE_PASSWORD',
  'ANDROID_KEY_ALIAS',
  'ANDROID_KEY_PASSWORD',
]

export const isRelease = (words) =>
  words.some(
    (word, at) =>
      /^--variant=.*release/i.test(word) ||
      (word === '--variant' && /release/i.test(words[at + 1])),
  )

/**
 * What prevents a release. `given`: the environment variables, without those of `.env.local`, whose
 * secrets may have been generated for development.
 */
export function releaseProblems(given) {
  const problems = NEEDED.filter(([name]) => !given[name]).map(([name, why]) => `${name}: ${why}`)
  const address = given.EXPO_PUBLIC_BASE_URL
  if (address && !address.startsWith('https://')) problems.push('EXPO_PUBLIC_BASE_URL: https only')
  const missing = SIGNING.filter((name) => !given[name])
  if (missing.length > 0 && missing.length < SIGNING.length) {
    problems.push(`${missing.join(', ')}: without it nothing can be signed`)
  }
  if (given.ANDROID_VERSION_CODE && !/^[1-9]\d*$/.test(given.ANDROID_VERSION_CODE)) {
    problems.push('ANDROID_VERSION_CODE: a whole number, higher than that of the last release')
  }
  return problems
}

/** What will not work in a release with these settings, one line each. */
export const releaseWarnings = (given) => [
  ...(SIGNING.every((name) => given[name])
    ? []
    : ['Signed with the development key: phones take it from a cable, no store does.']),
  ...(given.GOOGLE_SERVICES_FILE ? [] : ['No push messages: GOOGLE_SERVICES_FILE is not set.']),
  ...(given.EXPO_PUBLIC_WEB_DOMAIN
    ? []
    : ['No link opens the app: EXPO_PUBLIC_WEB_DOMAIN is not set.']),
]
