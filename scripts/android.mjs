// npm run android: writes the Android project, builds it and starts it on the attached phone.
import { ensureSettings, environment, installPackages, run } from './setup.mjs'

const options = { env: { ...environment, EXPO_OFFLINE: '0' } }
const template = ['--template', 'expo-template-bare-minimum@57']

installPackages()
ensureSettings()
run('npx', ['expo', 'prebuild', '--platform', 'android', '--no-install', ...template], options)
run('npx', ['expo', 'run:android', ...process.argv.slice(2)], options)
