module.exports = (api) => {
  const isBrowser = api.caller((caller) => caller?.platform === 'web')
  if (!isBrowser) return { presets: ['babel-preset-expo'] }
  // Animations run as plain functions there. Their code as text, for the second thread of a phone,
  // would be a tenth of the bundle.
  return {
    presets: [['babel-preset-expo', { worklets: false, reanimated: false }]],
    plugins: [['react-native-worklets/plugin', { omitNativeOnlyData: true }]],
  }
}
