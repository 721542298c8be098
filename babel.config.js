module.exports = (api) => {
  const isBrowser = api.caller((caller) => caller?.platform === 'web')
  if (!isBrowser) return { presets: ['babel-preset-expo'] }
  // Phones need the source text of animation functions, to run them on the UI thread. Browsers
  // don't: leave it out, as it would be a tenth of the bundle.
  return {
    presets: [['babel-preset-expo', { worklets: false, reanimated: false }]],
    plugins: [['react-native-worklets/plugin', { omitNativeOnlyData: true }]],
  }
}
