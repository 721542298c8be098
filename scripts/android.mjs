// npm run android: writes the Android project, builds it and starts it on the attached phone.
import { isRelease, isSigned, releaseProblems } from './release.mjs'
import { run } from './run.mjs'
import { ensureSettings, installPackages } from './setup.mjs'

const words = process.argv.slice(2)
const options = { env: { EXPO_OFFLINE: '0' }, isOnTerminal: true }
if (isRelease(words)) {
  const problems = releaseProblems(process.env)
  if (problems.length > 0) {
    console.error(`A release needs these settings:\n  ${problems.join('\n  ')}`)
    process.exit(1)
  }
  if (!isSigned(process.env)) {
    console.warn('Signed with the development key: phones take it from a cable, no store does.')
  }
}
const template = ['--template', 'expo-template-bare-minimum@57']

await installPackages()
await ensureSettings()
await run('expo', ['prebuild', '--platform', 'android', '--no-install', ...template], options)
await run('expo', ['run:android', ...words], options)
