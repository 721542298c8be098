// Checks the settings of a release build.
const REQUIRED_SETTINGS = [
  ['EXPO_PUBLIC_BASE_URL', 'the address of the server'],
  ['EXPO_PUBLIC_STORE_KEY', 'encrypts what the app stores: the same in every release'],
  ['EXPO_PUBLIC_CLIENT_PASSPHRASE', 'shared with the server'],
  ['EXPO_PUBLIC_SERVER_PASSPHRASE', 'shared with the server'],
]

const SIGNING_SETTINGS = [
  'ANDROID_KEYSTORE_FILE',
  'ANDROID_KEYSTORE_PASSWORD',
  'ANDROID_KEY_ALIAS',
  'ANDROID_KEY_PASSWORD',
]

export const isRelease = (args) =>
  args.some(
    (arg, i) =>
      /^--variant=.*release/i.test(arg) || (arg === '--variant' && /release/i.test(args[i + 1])),
  )

/**
 * What prevents a release. `env`: the environment variables, without those of `.env.local`, whose
 * secrets may have been generated for development.
 */
export function releaseProblems(env) {
  const problems = REQUIRED_SETTINGS.filter(([name]) => !env[name]).map(
    ([name, why]) => `${name}: ${why}`,
  )
  const url = env.EXPO_PUBLIC_BASE_URL
  if (url && !url.startsWith('https://')) problems.push('EXPO_PUBLIC_BASE_URL: https only')
  const missing = SIGNING_SETTINGS.filter((name) => !env[name])
  if (missing.length > 0 && missing.length < SIGNING_SETTINGS.length) {
    problems.push(`${missing.join(', ')}: without it nothing can be signed`)
  }
  if (env.ANDROID_VERSION_CODE && !/^[1-9]\d*$/.test(env.ANDROID_VERSION_CODE)) {
    problems.push('ANDROID_VERSION_CODE: a whole number, higher than that of the last release')
  }
  return problems
}

/** What will not work in a release with these settings, one line each. */
export const releaseWarnings = (env) => [
  ...(SIGNING_SETTINGS.every((name) => env[name])
    ? []
    : ['Signed with the development key: phones take it from a cable, no store does.']),
  ...(env.GOOGLE_SERVICES_FILE ? [] : ['No push messages: GOOGLE_SERVICES_FILE is not set.']),
  ...(env.EXPO_PUBLIC_WEB_DOMAIN
    ? []
    : ['No link opens the app: EXPO_PUBLIC_WEB_DOMAIN is not set.']),
]
