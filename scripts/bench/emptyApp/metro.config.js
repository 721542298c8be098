const path = require('node:path')
const { getDefaultConfig } = require('expo/metro-config')

const root = path.join(__dirname, '..', '..', '..')
const config = getDefaultConfig(__dirname)
config.watchFolders = [root]
config.resolver.nodeModulesPaths = [path.join(root, 'node_modules')]
config.transformer.getTransformOptions = async () => ({
  transform: { experimentalImportSupport: true, inlineRequires: true },
})

module.exports = config
