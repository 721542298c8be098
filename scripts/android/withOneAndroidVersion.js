const { withProjectBuildGradle } = require('expo/config-plugins')

// Without this, some packages compile against an older Android than their own libraries require.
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
      // Must come before the lines that configure the packages.
      script.contents = script.contents.replace(/^allprojects \{/m, `${LINES}\n$&`)
    }
    return project
  })
