const path = require('node:path')

/** A build without the messaging service's configuration gets no push messages. */
module.exports = (config) => {
  const file = process.env.GOOGLE_SERVICES_FILE
  if (!file) return config
  const android = { ...config.android, googleServicesFile: path.resolve(file) }
  return require('@react-native-firebase/app/app.plugin.js').default({ ...config, android })
}
