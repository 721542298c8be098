// biome-ignore lint/correctness/useReactNativePlatformComponents: the browser has its own file
import { PermissionsAndroid, Platform } from 'react-native'
import type { PermissionKind, Permissions } from './permissions.types'

export type { PermissionKind, PermissionState } from './permissions.types'

const { CAMERA, RECORD_AUDIO, POST_NOTIFICATIONS } = PermissionsAndroid.PERMISSIONS
const { ACCESS_FINE_LOCATION, ACCESS_COARSE_LOCATION } = PermissionsAndroid.PERMISSIONS
const { READ_MEDIA_VIDEO, READ_MEDIA_VISUAL_USER_SELECTED, READ_EXTERNAL_STORAGE } =
  PermissionsAndroid.PERMISSIONS

/** The permissions to request. One granted is enough. Empty: this version of Android needs none. */
function names(kind: PermissionKind) {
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
const blocked = new Set<PermissionKind>()

export const permission: Permissions['permission'] = async (kind) => {
  const refused = blocked.has(kind) ? 'blocked' : 'refused'
  try {
    const wanted = names(kind)
    const granted = await Promise.all(wanted.map((name) => PermissionsAndroid.check(name)))
    return wanted.length === 0 || granted.includes(true) ? 'granted' : refused
  } catch {
    return refused
  }
}

const ask: Permissions['askPermission'] = async (kind) => {
  if ((await permission(kind)) === 'granted') return 'granted'
  try {
    const answers = Object.values(await PermissionsAndroid.requestMultiple(names(kind)))
    blocked.delete(kind)
    if (answers.includes('granted')) return 'granted'
    if (answers.includes('never_ask_again')) blocked.add(kind)
    return blocked.has(kind) ? 'blocked' : 'refused'
  } catch {
    return 'refused'
  }
}

let asked: Promise<unknown> = Promise.resolve()

/** One request at a time: Android refuses any other while one is open. */
export const askPermission: Permissions['askPermission'] = (kind) => {
  const answer = asked.then(() => ask(kind))
  asked = answer
  return answer
}
