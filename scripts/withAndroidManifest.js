const { mkdirSync, writeFileSync } = require('node:fs')
const path = require('node:path')
const { AndroidConfig, withAndroidManifest, withDangerousMod } = require('expo/config-plugins')

// "allowBackup" keeps the stores out of backups, but not out of a move to another phone.
const moveRules = `<?xml version="1.0" encoding="utf-8"?>
<data-extraction-rules>
  <cloud-backup>
    <exclude domain="file" path="mmkv" />
  </cloud-backup>
  <device-transfer>
    <exclude domain="file" path="mmkv" />
  </device-transfer>
</data-extraction-rules>
`

/** What the app knows to open; everything else on the web domain stays with the browser. */
const linkPaths = [
  ...['/', '/home', '/profile'].map((path) => ({ 'android:path': path })),
  ...['post', 'post_id', 'user', 'id', 'contest', 'page', 'pages', 'page-profile', 'profile'].map(
    (name) => ({ 'android:pathPrefix': `/${name}/` }),
  ),
]

/** Links to this host open the app. A build without the setting has none. */
function linkFilter(address) {
  const host = { 'android:scheme': 'https', 'android:host': new URL(address).hostname }
  return {
    $: { 'android:autoVerify': 'true' },
    action: [{ $: { 'android:name': 'android.intent.action.VIEW' } }],
    category: ['DEFAULT', 'BROWSABLE'].map((name) => ({
      $: { 'android:name': `android.intent.category.${name}` },
    })),
    data: [host, ...linkPaths].map((data) => ({ $: data })),
  }
}

const withManifest = (config) =>
  withAndroidManifest(config, (project) => {
    const application = AndroidConfig.Manifest.getMainApplicationOrThrow(project.modResults)
    application.$['android:dataExtractionRules'] = '@xml/data_extraction_rules'
    const webDomain = process.env.EXPO_PUBLIC_WEB_DOMAIN
    if (webDomain) {
      const activity = AndroidConfig.Manifest.getMainActivityOrThrow(project.modResults)
      activity['intent-filter'] = [...(activity['intent-filter'] ?? []), linkFilter(webDomain)]
    }
    return project
  })

const withMoveRules = (config) =>
  withDangerousMod(config, [
    'android',
    (project) => {
      const folder = path.join(project.modRequest.platformProjectRoot, 'app/src/main/res/xml')
      mkdirSync(folder, { recursive: true })
      writeFileSync(path.join(folder, 'data_extraction_rules.xml'), moveRules)
      return project
    },
  ])

module.exports = (config) => withMoveRules(withManifest(config))
