const { createHash } = require('node:crypto')
const { readFileSync } = require('node:fs')
const path = require('node:path')
const { getDefaultConfig } = require('expo/metro-config')
const { splitFirstFile } = require('./scripts/bundle/splitFirstFile')
const { writeMapPages } = require('./scripts/writeMapPages')

writeMapPages()

const config = getDefaultConfig(__dirname)
const idOf = config.serializer.createModuleIdFactory()
config.serializer.createModuleIdFactory = () => idOf

const textsOfFirstScreens = [
  ...['authOnboardingStack', 'signIn', 'profileSetup'],
  ...['homeScreen', 'navigation', 'feed', 'postCard', 'reactions', 'failures'],
  ...['createPost', 'requestForms', 'specialPost'],
]
// Files for the second part of the bundle, which loads after the first screen. If the introduction
// or the feed needs one of them, `e2e/first-start.spec.ts` fails.
const laterFiles = new RegExp(
  [
    'node_modules/(react-native-(reanimated|worklets|gesture-handler)|@gorhom|semver)/',
    'node_modules/(socket.io-client|engine.io-client|socket.io-parser|@noble/ciphers)/',
    'react-native-web/dist/(vendor/react-native|exports)/(FlatList|SectionList|Virtualized|FillRate|Viewability)',
    'Translations/(serverSentences|countries)',
    `Translations/(en|bn)/(?!(${textsOfFirstScreens.join('|')})\\.)`,
    'Src/Services/(Messages|Relations|Stories)/',
    'Src/Presentation/(AppLock|Location/LocationPickerSheet)',
    'Presentation/Post/(Card/PostSheets|Requests|Owner)',
    'AuthOnboardingStack/(ProfileSetup|Register|VerifyOtp)/',
  ]
    .join('|')
    .replaceAll('/', '[/\\\\]'),
)
config.serializer.customSerializer = splitFirstFile({
  serialize: config.serializer.customSerializer,
  idOf,
  isLater: (file) => laterFiles.test(file),
})

// Files with eager imports. All others import lazily, so that a screen's code runs on its first
// visit. But a lazy import costs a lookup at each use, and every start uses the imports of these
// files hundreds of times.
const eagerFiles = [
  'node_modules/@noble/hashes',
  'node_modules/@react-navigation/core',
  'node_modules/react-native/Libraries/Animated',
  'node_modules/react-native/Libraries/Components/Pressable',
  'node_modules/react-native/Libraries/Components/View',
  'node_modules/react-native/Libraries/NativeComponent',
  'node_modules/react-native/Libraries/Pressability',
  'node_modules/react-native/Libraries/ReactNative/ReactFabricPublicInstance',
  'node_modules/react-native/Libraries/Renderer',
  'node_modules/react-native/Libraries/StyleSheet',
  'node_modules/react-native/Libraries/Text',
  'node_modules/react-native/Libraries/Utilities',
  'node_modules/react-native/src/private/animated',
  'node_modules/react-native/src/private/featureflags',
  'node_modules/react-native/src/private/webapis/dom',
  'Src/Core/parsers',
  'Src/Platform/lists',
  'Src/Platform/photos/Picture',
  'Src/Presentation/Components/Texts/CommonTypography',
  'Src/Presentation/Screens/MainApp/Home/Feed/feedRows',
  'Src/Presentation/Theme/palettes',
  'Src/Presentation/Theme/sizes',
  'Src/Presentation/Theme/theme',
  'Src/Presentation/Theme/typography',
  'Src/Services/Posts',
]
const isEager = (_, file) =>
  eagerFiles.some((folder) => file.startsWith(path.join(__dirname, folder)))
config.transformerPath = require.resolve('./scripts/bundle/transformer')
config.transformer.getTransformOptions = async () => ({
  transform: {
    experimentalImportSupport: true,
    inlineRequires: { blockList: new Proxy({}, { has: isEager }) },
  },
})
// For the cache key: settings are inlined into the code, and projects share Metro's cache.
const settings = Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_'))
config.cacheVersion = createHash('sha256')
  .update(JSON.stringify(settings.sort()))
  .update(readFileSync(config.transformerPath))
  .digest('hex')
config.resolver.assetExts.push('woff2')
// Gives the packages (the values) an empty module when they import these modules (the keys), which
// then need not load at each start. Only features that the app does not use need the real modules:
// stores read by animations, and the navigation's own headers and badges.
const unneededImports = {
  'react-native-worklets': 'react-native-nitro-modules',
  color: '@react-navigation',
}
config.resolver.resolveRequest = (context, name, platform) =>
  context.originModulePath.includes(path.join('node_modules', `${unneededImports[name]}`, path.sep))
    ? { type: 'empty' }
    : context.resolveRequest(context, name, platform)
const escapeRegExp = (text) => text.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&')
config.resolver.blockList = ['dist', 'android', 'test-results'].map(
  (name) => new RegExp(`^${escapeRegExp(path.join(__dirname, name, path.sep))}`),
)

module.exports = config
