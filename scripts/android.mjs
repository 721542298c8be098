// npm run android: generates the Android project, builds it and starts the app on the attached
// phone. For a release, it also builds the bundle for Google Play.
import path from 'node:path'
import { isRelease, releaseProblems, releaseWarnings } from './android/release.mjs'
import { root, run } from './run.mjs'
import { ensureSettings, installPackages } from './setup.mjs'
import { findJava } from './system.mjs'

const args = process.argv.slice(2)
const options = { env: { EXPO_OFFLINE: '0' }, isOnTerminal: true }
if (isRelease(args)) {
  const problems = releaseProblems(process.env)
  if (problems.length > 0) {
    console.error(`A release needs these settings:\n  ${problems.join('\n  ')}`)
    process.exit(1)
  }
  for (const warning of releaseWarnings(process.env)) console.warn(warning)
}
const template = ['--template', 'expo-template-bare-minimum@57']

/** Builds the bundle for Google Play. Not minified, as packages look up some classes by name. */
async function buildStoreBundle() {
  const java = findJava()
  if (!java) {
    console.error('Java is missing: name its folder in JAVA_HOME.')
    process.exit(1)
  }
  const cwd = path.join(root, 'android')
  const gradle = ['-jar', 'gradle/wrapper/gradle-wrapper.jar', ':app:bundleRelease']
  const env = { ...options.env, NODE_ENV: 'production' }
  const notMinified = '-Pandroid.enableMinifyInReleaseBuilds=false'
  await run(java, [...gradle, notMinified], { ...options, env, cwd })
  console.log('For the store: android/app/build/outputs/bundle/release/app-release.aab')
}

await installPackages()
await ensureSettings()
await run('expo', ['prebuild', '--platform', 'android', '--no-install', ...template], options)
if (isRelease(args)) await buildStoreBundle()
await run('expo', ['run:android', ...args], options)
