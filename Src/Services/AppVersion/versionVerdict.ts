import { type AppVersionConfig, isVersionAtLeast } from './appVersion'

export type VersionVerdict =
  /** The app does not serve the person's country. */
  | { type: 'blocked'; title?: string; message?: string }
  /** `forceUpdate`: the server no longer works with this version. */
  | { type: 'update'; forceUpdate: boolean; storeAddress: string; message?: string }

/** What the server's word on versions and regions means for this version; nothing: go on. */
export function versionVerdict(
  config: AppVersionConfig | null,
  version: string,
): VersionVerdict | undefined {
  const { regionControl, minimumVersion, latestVersion, message } = config ?? {}
  if (regionControl?.enabled && regionControl.viewerCountryAllowed === false) {
    const { blockTitle, blockMessage } = regionControl
    return { type: 'blocked', title: blockTitle || undefined, message: blockMessage || undefined }
  }
  const isBelow = (required?: string) => !!required && !isVersionAtLeast(version, required)
  const storeAddress = config?.androidStoreUrl || config?.storeUrl
  // Without a place to get it from, nobody is told to get a new version.
  if (!storeAddress || !version) return undefined
  const forceUpdate = isBelow(minimumVersion)
  return forceUpdate || isBelow(latestVersion)
    ? { type: 'update', forceUpdate, storeAddress, message }
    : undefined
}
