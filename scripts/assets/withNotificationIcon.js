const { copyFileSync, mkdirSync } = require('node:fs')
const path = require('node:path')
const { withDangerousMod } = require('expo/config-plugins')

const file = 'ic_stat_notification.xml'

/** Puts the one-colour icon of the status bar among the resources of the Android project. */
module.exports = (config) =>
  withDangerousMod(config, [
    'android',
    (project) => {
      const { projectRoot, platformProjectRoot } = project.modRequest
      const drawables = path.join(platformProjectRoot, 'app/src/main/res/drawable')
      mkdirSync(drawables, { recursive: true })
      copyFileSync(
        path.join(projectRoot, 'Src/Presentation/Assets/Launcher', file),
        path.join(drawables, file),
      )
      return project
    },
  ])
