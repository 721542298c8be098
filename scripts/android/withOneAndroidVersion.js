const { withProjectBuildGradle } = require('expo/config-plugins')

// Some packages name an older version than the libraries that they share with the others ask for.
const LINES = `subprojects { subproject ->
  subproject.plugins.withId('com.android.library') {
    subproject.androidComponents.finalizeDsl { dsl ->
      dsl.compileSdk = rootProject.ext.compileSdkVersion
    }
  }
}
`

/** Compiles all packages against the Android version of the app. */
module.exports = (config) =>
  withProjectBuildGradle(config, (project) => {
    const { modResults: script } = project
    if (!script.contents.includes(LINES)) {
      // Before the lines that set up the packages.
      script.contents = script.contents.replace(/^allprojects \{/m, `${LINES}\n$&`)
    }
    return project
  })
