const { copyFileSync, mkdirSync } = require('node:fs')
const path = require('node:path')
const { withDangerousMod } = require('expo/config-plugins')

/** The one-colour icon in the status bar, and the picture next to a notification's text. */
const files = {
  'ic_stat_notification.xml': 'drawable',
  'ic_notification.png': 'drawable-nodpi',
}

/** Copies the notification icons into the Android project. */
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
