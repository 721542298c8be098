const { mkdirSync, writeFileSync } = require('node:fs')
const path = require('node:path')
const { withDangerousMod } = require('expo/config-plugins')
const { licencesOf } = require('./licences')

/** Adds the licences of everything in the app, as assets/licences.txt. */
module.exports = (config) =>
  withDangerousMod(config, [
    'android',
    ({ modRequest, ...project }) => {
      const folder = path.join(modRequest.platformProjectRoot, 'app/src/main/assets')
      mkdirSync(folder, { recursive: true })
      writeFileSync(path.join(folder, 'licences.txt'), licencesOf(modRequest.projectRoot))
      return { modRequest, ...project }
    },
  ])
