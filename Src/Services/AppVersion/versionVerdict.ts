import { type AppVersionConfig, isVersionAtLeast } from './appVersion'

export type VersionVerdict =
  /** The app is not available in the person's country. */
  | { type: 'blocked'; title?: string; message?: string }
  /** `forceUpdate`: the server no longer works with this version. */
  | { type: 'update'; forceUpdate: boolean; storeUrl: string; message?: string }

/** Whether to block the app or to ask for an update; `undefined`: neither. */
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
  const storeUrl = config?.androidStoreUrl || config?.storeUrl
  // Don't ask for an update if the store's URL or the app's own version is unknown.
  if (!storeUrl || !version) return undefined
  const forceUpdate = isBelow(minimumVersion)
  return forceUpdate || isBelow(latestVersion)
    ? { type: 'update', forceUpdate, storeUrl, message }
    : undefined
}
