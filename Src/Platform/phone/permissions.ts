// biome-ignore lint/correctness/useReactNativePlatformComponents: the browser has its own file
import { PermissionsAndroid, Platform } from 'react-native'
import type { PermissionKind, Permissions } from './permissions.types'

export type { PermissionKind, PermissionState } from './permissions.types'

const { CAMERA, RECORD_AUDIO, POST_NOTIFICATIONS } = PermissionsAndroid.PERMISSIONS
const { ACCESS_FINE_LOCATION, ACCESS_COARSE_LOCATION } = PermissionsAndroid.PERMISSIONS
const { READ_MEDIA_VIDEO, READ_MEDIA_VISUAL_USER_SELECTED, READ_EXTERNAL_STORAGE } =
  PermissionsAndroid.PERMISSIONS

/** The permissions to request. One granted is enough. Empty: this version of Android needs none. */
function permissionNames(kind: PermissionKind) {
  const apiLevel = Number(Platform.Version)
  switch (kind) {
    case 'camera':
      return [CAMERA]
    case 'microphone':
      return [RECORD_AUDIO]
    case 'location':
      // Request both: since Android 12 a request for the exact location alone is ignored.
      return [ACCESS_FINE_LOCATION, ACCESS_COARSE_LOCATION]
    case 'notices':
      return apiLevel >= 33 ? [POST_NOTIFICATIONS] : []
    case 'videos':
      if (apiLevel >= 34) return [READ_MEDIA_VIDEO, READ_MEDIA_VISUAL_USER_SELECTED]
      return [apiLevel >= 33 ? READ_MEDIA_VIDEO : READ_EXTERNAL_STORAGE]
  }
}

/** Permissions refused for good, which Android reveals only in reply to a request. */
const blockedKinds = new Set<PermissionKind>()

export const getPermissionStatus: Permissions['getPermissionStatus'] = async (kind) => {
  const refused = blockedKinds.has(kind) ? 'blocked' : 'refused'
  try {
    const names = permissionNames(kind)
    const granted = await Promise.all(names.map((name) => PermissionsAndroid.check(name)))
    return names.length === 0 || granted.includes(true) ? 'granted' : refused
  } catch {
    return refused
  }
}

const requestPermission: Permissions['askPermission'] = async (kind) => {
  if ((await getPermissionStatus(kind)) === 'granted') return 'granted'
  try {
    const results = Object.values(await PermissionsAndroid.requestMultiple(permissionNames(kind)))
    blockedKinds.delete(kind)
    if (results.includes('granted')) return 'granted'
    if (results.includes('never_ask_again')) blockedKinds.add(kind)
    return blockedKinds.has(kind) ? 'blocked' : 'refused'
  } catch {
    return 'refused'
  }
}

let lastRequest: Promise<unknown> = Promise.resolve()

/** One request at a time: Android refuses any other while one is open. */
export const askPermission: Permissions['askPermission'] = (kind) => {
  const result = lastRequest.then(() => requestPermission(kind))
  lastRequest = result
  return result
}
