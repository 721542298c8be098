const { mkdirSync, writeFileSync } = require('node:fs')
const path = require('node:path')
const {
  AndroidConfig,
  withAndroidColors,
  withAndroidManifest,
  withDangerousMod,
} = require('expo/config-plugins')

// Excludes the app's data from backups and from transfers to a new phone, as it belongs to the
// session on the old one. `allowBackup` alone would not prevent transfers.
const excludeAll = ['root', 'file', 'database', 'sharedpref', 'external']
  .map((domain) => `<exclude domain="${domain}" path="." />`)
  .join('')
const extractionRules = `<?xml version="1.0" encoding="utf-8"?>
<data-extraction-rules>
  <cloud-backup>${excludeAll}</cloud-backup>
  <device-transfer>${excludeAll}</device-transfer>
</data-extraction-rules>
`

/** How Android itself shows push messages, while the app is closed or in the background. */
const pushMetaData = {
  default_notification_icon: { 'android:resource': '@drawable/ic_stat_notification' },
  // The messaging package also sets these two, hence `tools:replace`.
  default_notification_color: {
    'android:resource': '@color/notification',
    'tools:replace': 'android:resource',
  },
  // The app creates this notification channel at sign-in.
  default_notification_channel_id: {
    'android:value': 'default',
    'tools:replace': 'android:value',
  },
}
const NOTIFICATION_COLOUR = '#FF4E8C'

function setPushMetaData(application) {
  const entries = Object.entries(pushMetaData).map(([name, value]) => ({
    $: { 'android:name': `com.google.firebase.messaging.${name}`, ...value },
  }))
  const isOurs = ({ $ }) => entries.some((entry) => entry.$['android:name'] === $['android:name'])
  const others = (application['meta-data'] ?? []).filter((entry) => !isOurs(entry))
  application['meta-data'] = [...others, ...entries]
}

/** Paths that the app can open. All others on the web domain open in the browser. */
const linkPaths = [
  ...['/', '/home', '/profile'].map((path) => ({ 'android:path': path })),
  ...['post', 'post_id', 'user', 'id', 'contest', 'page', 'pages', 'page-profile', 'profile'].map(
    (name) => ({ 'android:pathPrefix': `/${name}/` }),
  ),
]

/** Intent filter that opens links to the web domain in the app if their path is in `linkPaths`. */
function linkFilter(url) {
  const host = { 'android:scheme': 'https', 'android:host': new URL(url).hostname }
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
    project.modResults = AndroidConfig.Manifest.ensureToolsAvailable(project.modResults)
    const application = AndroidConfig.Manifest.getMainApplicationOrThrow(project.modResults)
    setPushMetaData(application)
    application.$['android:dataExtractionRules'] = '@xml/data_extraction_rules'
    // A library's manifest allows backups, the app's does not: without this, the build fails.
    application.$['tools:replace'] = 'android:allowBackup'
    const webDomain = process.env.EXPO_PUBLIC_WEB_DOMAIN
    if (webDomain) {
      const activity = AndroidConfig.Manifest.getMainActivityOrThrow(project.modResults)
      activity['intent-filter'] = [...(activity['intent-filter'] ?? []), linkFilter(webDomain)]
    }
    return project
  })

const withExtractionRules = (config) =>
  withDangerousMod(config, [
    'android',
    (project) => {
      const folder = path.join(project.modRequest.platformProjectRoot, 'app/src/main/res/xml')
      mkdirSync(folder, { recursive: true })
      writeFileSync(path.join(folder, 'data_extraction_rules.xml'), extractionRules)
      return project
    },
  ])

const withColour = (config) =>
  withAndroidColors(config, (project) => {
    const colour = { name: 'notification', value: NOTIFICATION_COLOUR }
    project.modResults = AndroidConfig.Colors.assignColorValue(project.modResults, colour)
    return project
  })

module.exports = (config) => withColour(withExtractionRules(withManifest(config)))
