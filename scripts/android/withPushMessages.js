const path = require('node:path')

/** Sets up push messages. Does nothing if GOOGLE_SERVICES_FILE is not set. */
module.exports = (config) => {
  const file = process.env.GOOGLE_SERVICES_FILE
  if (!file) return config
  const android = { ...config.android, googleServicesFile: path.resolve(file) }
  return require('@react-native-firebase/app/app.plugin.js').default({ ...config, android })
}
