const { copyFileSync, mkdirSync } = require('node:fs')
const path = require('node:path')
const { withDangerousMod } = require('expo/config-plugins')

/** The one-colour icon of the status bar, and the picture beside the text. */
const files = {
  'ic_stat_notification.xml': 'drawable',
  'ic_notification.png': 'drawable-nodpi',
}

/** Puts the icons of notices among the resources of the Android project. */
module.exports = (config) =>
  withDangerousMod(config, [
    'android',
    (project) => {
      const { projectRoot, platformProjectRoot } = project.modRequest
      for (const [file, folder] of Object.entries(files)) {
        const drawables = path.join(platformProjectRoot, 'app/src/main/res', folder)
        mkdirSync(drawables, { recursive: true })
        copyFileSync(
          path.join(projectRoot, 'Src/Presentation/Assets/Launcher', file),
          path.join(drawables, file),
        )
      }
      return project
    },
  ])
