const { createHash } = require('node:crypto')
const path = require('node:path')
const { getDefaultConfig } = require('expo/metro-config')
const { writeMapPages } = require('./scripts/writeMapPages')

writeMapPages()

const config = getDefaultConfig(__dirname)

// A screen's code runs on its first visit, not when the app starts.
config.transformer.getTransformOptions = async () => ({
  transform: { experimentalImportSupport: true, inlineRequires: true },
})
// The settings are written into the code, and all projects of a machine share one cache.
const settings = Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_'))
config.cacheVersion = createHash('sha256').update(JSON.stringify(settings.sort())).digest('hex')
config.resolver.assetExts.push('woff2')
// The phone's stores would start the second thread of the animations only to be told of its existence.
config.resolver.resolveRequest = (context, name, platform) =>
  name === 'react-native-worklets' &&
  context.originModulePath.includes('react-native-nitro-modules')
    ? { type: 'empty' }
    : context.resolveRequest(context, name, platform)
const ownOutput = ['dist', 'android', 'test-results'].map((folder) => path.join(__dirname, folder))
config.resolver.blockList = ownOutput.map(
  (folder) => new RegExp(`^${folder.replace(/[.+]/g, '\\$&')}/`),
)

module.exports = config
