const { withAppBuildGradle } = require('expo/config-plugins')

// Gradle reads the environment variables itself, so no password is written to a file or shown in a
// list of processes.
const LINES = `
def keystore = System.getenv('ANDROID_KEYSTORE_FILE')
def versionNumber = System.getenv('ANDROID_VERSION_CODE')
def versionText = System.getenv('ANDROID_VERSION_NAME')
android {
    if (keystore) {
        signingConfigs {
            people {
                storeFile rootDir.toPath().parent.resolve(keystore).toFile()
                storePassword System.getenv('ANDROID_KEYSTORE_PASSWORD')
                keyAlias System.getenv('ANDROID_KEY_ALIAS')
                keyPassword System.getenv('ANDROID_KEY_PASSWORD')
            }
        }
        buildTypes.release.signingConfig signingConfigs.people
    }
    if (versionNumber) defaultConfig.versionCode versionNumber.toInteger()
    if (versionText) defaultConfig.versionName versionText
}
`

/** Sets the version, and the signing key of releases, from environment variables. */
module.exports = (config) =>
  withAppBuildGradle(config, (project) => {
    const { modResults: script } = project
    if (!script.contents.includes(LINES)) script.contents += LINES
    return project
  })
